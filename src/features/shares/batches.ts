import { tabStore } from '@/platform/storage'

/** Names what the browser's share menu has left on the server, and has opened the page with; the oldest first. */
const BATCHES = 'tovin_shared_batches'

export const waitingBatches = () => tabStore.readJson<string[]>(BATCHES) ?? []
export const keepBatches = (ids: string[]) => tabStore.writeJson(BATCHES, ids)

import { localStore } from '@/platform/storage'

const KEY = 'tovin_untold_removals'

/** The prompts that were taken out on this device, perhaps without the server having heard of it. */
export const untoldRemovals = {
  read(): string[] {
    const ids = localStore.readJson<string[]>(KEY)
    return Array.isArray(ids) ? ids.filter((id) => typeof id === 'string' && id) : []
  },
  add: (ids: string[]) => write([...untoldRemovals.read(), ...ids]),
  remove: (ids: string[]) => write(untoldRemovals.read().filter((id) => !ids.includes(id))),
}

function write(ids: string[]) {
  if (ids.length) localStore.writeJson(KEY, [...new Set(ids)])
  else localStore.remove(KEY)
}

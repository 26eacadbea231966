import { fetchAhead } from '@/platform/later'

/** As after the first seconds of a page: nothing has to be fetched any more. */
export const allCode = () => fetchAhead(async () => {})

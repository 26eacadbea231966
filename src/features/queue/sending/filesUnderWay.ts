import { awaitsWords, SPOKEN_LEAVES_WITHIN_MS } from '@/text/prompts/spokenPrompts'
import { isWrittenHere } from '@/wire/prompts'
import { hasFilesUnderWay, type KeptItem, timeOf } from '../lists/mergeQueue'

/** How far another device has come is not for us to say. */
export const awaitsFiles = (item: KeptItem) => isWrittenHere(item) && hasFilesUnderWay(item)

const isSpoken = (item: KeptItem) =>
  isWrittenHere(item) && awaitsWords(item) && Date.now() - timeOf(item.created_at) < SPOKEN_LEAVES_WITHIN_MS

/**
 * The server starts no prompt whose files or words are on their way, but it would start the next one. What was written
 * later stays here until they are there.
 */
export function upToUnfinished(list: KeptItem[]): KeptItem[] {
  const first = list.findIndex((item) => awaitsFiles(item) || isSpoken(item))
  return first < 0 ? list : list.slice(0, first + 1)
}

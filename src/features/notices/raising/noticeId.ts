const FIRST_ID = 10_000
const ID_COUNT = 900_000

/**
 * The number by which the Android shell knows a notice. The shell makes the same one from a conversation's id, so that
 * its own notice of an answer and the page's replace each other.
 */
export function noticeIdOf(key: string): number {
  let hash = 0
  for (let at = 0; at < key.length; at++) hash = (Math.imul(hash, 31) + key.charCodeAt(at)) | 0
  return FIRST_ID + Math.abs(hash % ID_COUNT)
}

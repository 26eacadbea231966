/** A new random identifier in the canonical 36-character form; web views on plain http lack `randomUUID`. */
export function generateUUID(): string {
  if (typeof crypto.randomUUID === 'function') return crypto.randomUUID()
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  bytes[6] = (bytes[6]! & 0x0f) | 0x40
  bytes[8] = (bytes[8]! & 0x3f) | 0x80
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
  return `${hex.slice(0, 8)}-${hex.slice(8, 12)}-${hex.slice(12, 16)}-${hex.slice(16, 20)}-${hex.slice(20)}`
}

/** Tells the tabs of one device apart. */
export const tabId = generateUUID()

/** Up to `length` random characters of the base-36 alphabet, as they stand in device, queue and attachment ids. */
export function randomBase36(length: number): string {
  return Math.random()
    .toString(36)
    .slice(2, 2 + length)
}

let lastStamp = 0

/** Milliseconds for the id of a card. Two cards never share one, not even when they are made in the same moment. */
export const nextStamp = () => (lastStamp = Math.max(Date.now(), lastStamp + 1))

/** For what the server gets to know by its id. It begins with the time; other devices share every millisecond. */
export const stampedId = () => `${nextStamp()}_${randomBase36(4)}`

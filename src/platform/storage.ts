import { keyAt, placeOf } from './places'
import { shell } from './shell'

/**
 * Texts kept on the device. Storage may be full, switched off or filled by an older page: reading answers null then,
 * writing does nothing, and nobody who calls has to care.
 */
export interface TextStore {
  read(key: string): string | null
  write(key: string, value: string): void
  remove(...keys: string[]): void
  /** The stored JSON value, or null when there is none or it cannot be read. Its shape is the caller's to check. */
  readJson<T = unknown>(key: string): T | null
  writeJson(key: string, value: unknown): void
  /** All keys that begin with the prefix. */
  keys(prefix?: string): string[]
}

const REFUSED = '_refused'

/**
 * Where the device refuses a record, `spare` keeps it: a reload would cost its words. It counts only over what stood there
 * then: another tab may write later.
 */
function textStore(storage: () => Storage, spare?: TextStore): TextStore {
  function attempt<T>(action: () => T, otherwise: T): T {
    try {
      return action()
    } catch {
      return otherwise
    }
  }
  const read = (key: string) => attempt(() => storage().getItem(placeOf(key)), null)
  const write = (key: string, value: string) => attempt(() => (storage().setItem(placeOf(key), value), true), false)
  return {
    read,
    write,
    remove(...keys) {
      keys.forEach((key) => attempt(() => storage().removeItem(placeOf(key)), undefined))
      spare?.remove(...keys.map((key) => key + REFUSED))
    },
    readJson(key) {
      const stored = read(key)
      const [over, refused] = spare?.readJson<(string | null)[]>(key + REFUSED) ?? []
      return attempt(() => JSON.parse((over === stored ? refused : stored) ?? 'null'), null)
    },
    writeJson(key, value) {
      const text = JSON.stringify(value)
      if (write(key, text)) spare?.remove(key + REFUSED)
      else spare?.writeJson(key + REFUSED, [read(key), text])
    },
    keys: (prefix = '') =>
      attempt(() => Object.keys(storage()), [])
        .map(keyAt)
        .filter((key) => key !== null)
        .filter((key) => key.startsWith(prefix)),
  }
}

/** Belongs to this browser tab and ends with it. */
export const tabStore = textStore(() => sessionStorage)

/** Shared by every page of this origin, kept over restarts. */
export const localStore = textStore(() => localStorage, tabStore)

/**
 * For what is half written. The phone's app begins each time with a new tab: the system ends it in the background, also
 * while its owner only looks up a number elsewhere.
 */
export const draftStore = shell.isPresent() ? localStore : tabStore

/** Writes down where somebody is: for the next tab on this device, and for this one, which others must not lead away. */
export function writePlace(key: string, value: string | null | undefined) {
  tabStore.write(key, value ?? '')
  if (value) localStore.write(key, value)
  else localStore.remove(key)
}

/** Where this tab is, else where somebody was last on this device. */
export const readPlace = (key: string) => (tabStore.read(key) ?? localStore.read(key)) || null

/** The browser may have ended this tab in the background: it stands where it was, not where another one has gone since. */
export function returnToOwnPlace() {
  for (const key of tabStore.keys().filter((one) => place.test(one))) writePlace(key, tabStore.read(key))
}

const place = /^tovin_(active_conv|selected|is_new_chat|last_active)_/

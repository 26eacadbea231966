import { localStore, tabStore, type TextStore, textStore } from '@/platform/storage'

/**
 * What pages remember for whoever works there: where he is, what he was told, what he has begun to write, and what the
 * server has not taken yet, which is not sent in another one's name. All else is the device's, or says itself whose it is.
 */
const personal =
  /^tovin_(active_conv_|selected_|last_(active_screen|list)|is_new_chat|refresh_restore|input_draft|composer_|draft$|prepared_prompt|voice_draft|typed_|notifications_feed|(dismissed_)?pending_|queue_|untold_prompts|factory_(last_)?dept|(radar|academy|library)_prompt)/

const asideOf = (person: string) => `${person}:`

/**
 * Puts aside what one person has here, and lays out what the next one had when he was here last. Answers whether
 * anything was put aside.
 */
export function changeHands(store: TextStore, from: string, to: string): boolean {
  if (from === to) return false
  function move(key: string, place: string) {
    const text = store.read(key)
    store.remove(key)
    if (text !== null) store.write(place, text)
  }
  const left = store.keys().filter((key) => personal.test(key))
  for (const key of left) move(key, asideOf(from) + key)
  for (const key of store.keys(asideOf(to))) move(key, key.slice(asideOf(to).length))
  return left.length > 0
}

const inPlace = [localStore, tabStore].map((store) => ({ ...store }))

export const storeInPlace = () => void [localStore, tabStore].forEach((store, i) => Object.assign(store, inPlace[i]))

/** A page that has to go still stores what it holds: it goes where the rest of its person's things lie. */
export function storeAside(person: string) {
  const placeOf = (key: string) => (personal.test(key) ? asideOf(person) + key : key)
  const beside = (storage: Storage) =>
    ({
      getItem: (key) => storage.getItem(placeOf(key)),
      setItem: (key, text) => storage.setItem(placeOf(key), text),
      removeItem: (key) => storage.removeItem(placeOf(key)),
    }) as Storage
  Object.assign(localStore, { ...textStore(() => beside(localStorage)), keys: localStore.keys })
  Object.assign(tabStore, { ...textStore(() => beside(sessionStorage)), keys: tabStore.keys })
}

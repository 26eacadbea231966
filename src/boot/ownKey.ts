/**
 * Where the page keeps something that is its person's own. As `placeOf` in platform/places says it, of which nothing can
 * be imported here.
 */
export function ownKey(key: string): string {
  const stored = localStorage.getItem('tovin_current_user_account')
  const id = stored && JSON.parse(stored)?.id
  const person = String(id || 'usr_orvel').replace(/^usr_/, '')
  return person === (localStorage.getItem('tovin_first_person') || person) ? key : `${person}:${key}`
}

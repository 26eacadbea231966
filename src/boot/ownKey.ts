/**
 * Where the page keeps something that is its person's own. As `placeOf` in platform/places says it, of which nothing can
 * be imported here.
 */
export function ownKey(key: string): string {
  let id = 'usr_orvel'
  try {
    id = JSON.parse(localStorage.getItem('tovin_current_user_account')!).id || id
  } catch {
    // Nobody has signed in here yet.
  }
  const person = id.replace(/^usr_/, '')
  return person === (localStorage.getItem('tovin_first_person') || person) ? key : `${person}:${key}`
}

import type { Company } from '../company.ts'

/** What is known of one service, in the database. Until something is done on it, it is as in the beginning. */
export function storedState<State extends object>(
  { records }: Pick<Company, 'records'>,
  name: string,
  first: () => State,
) {
  const shelf = records.shelf<State>('services')
  const get = (): State => ({ ...first(), ...shelf.get(name) })

  return {
    get,
    change(fields: Partial<State>): State {
      const state = { ...get(), ...fields }
      shelf.put(name, state)
      return state
    },
    /** Back to the beginning, as after a disconnect. */
    forget: () => shelf.remove(name),
  }
}

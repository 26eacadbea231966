import { persistently } from './later'

export interface Locks {
  /** Holds the lock until what `act` begins has ended; a page that ends gives back its own. */
  request(
    name: string,
    options: LockOptions,
    /** Gets nothing where another page has what only one can have. */
    act: (lock: object | null) => unknown,
  ): Promise<unknown>
}

/** By which the pages of this device know what the others look after. Browsers offer them to secure pages only. */
export const locks = async (): Promise<Locks> =>
  navigator.locks ?? persistently(async () => (await import('./locksByAsking')).locks)

import type { InjectionKey } from 'vue'

/** The server may have newer pages than this one, and no longer the files that this one has not fetched yet. */
export interface NewerPages {
  /** Their version, as soon as one is known. */
  version(): string | undefined
  /** Asks whether there are any. */
  ask(): void
  /** Goes over to them. What is under way comes along. */
  open(): void
}

export const newerPagesKey: InjectionKey<NewerPages> = Symbol('newer pages')

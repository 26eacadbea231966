import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'

/** What leaves the company. Nothing does from here: it stays to be read. */
export interface Letter {
  channel: 'mail' | 'telegram'
  to: string
  subject: string
  body: string
  /** Epoch seconds. */
  at: number
}

/** How the mail service behaves: tests change it. */
export interface PostManner {
  /** Addresses that it does not take. */
  refuses: string[]
  /** After so many letters more it answers nobody. */
  breaksAfter: number | null
}

export const soundPost = (): PostManner => ({ refuses: [], breaksAfter: null })

/** No letter leaves twice: one whose key is known already counts as sent. */
export function createOutbox({ records }: Pick<Company, 'records'>) {
  const letters = records.shelf<Letter>('outbox')
  const manner = soundPost()

  function send(key: string, letter: Omit<Letter, 'at'>) {
    if (letters.get(key)) return
    if (manner.breaksAfter === 0) throw new Refusal(502, 'Posta servisi yanıt vermiyor.')
    if (manner.refuses.includes(letter.to))
      throw new Refusal(422, `Posta servisi "${letter.to}" adresini kabul etmedi.`)
    letters.put(key, { ...letter, at: Date.now() / 1000 })
    if (manner.breaksAfter) manner.breaksAfter--
  }

  return { manner, send, get: (key: string) => letters.get(key), list: () => letters.list() }
}

export type Outbox = ReturnType<typeof createOutbox>

import type { Reply } from '../server'

/** The words that tell of a failure. A text alone is what is said when the server gives no reason. */
export type FailureWords =
  | string
  | {
      /** Said when the server gives no reason. */
      otherwise: string
      /** Stands before the reason. */
      before?: string
      /** Stands before it when no answer came; without it, `before` does. */
      unanswered?: string
    }

/** The server has understood, and will not do it however often it is asked. */
export const isRefusal = ({ status }: Pick<Reply, 'status'>) => status >= 400 && status < 500

type Failed = Pick<Reply, 'status' | 'detail'>

/** Why something was not done: no answer came, else what the server says, else our own words. */
export function failureText({ status, detail }: Failed, words: FailureWords): string {
  const { otherwise, before = '', unanswered = before } = typeof words === 'string' ? { otherwise: words } : words
  return status === 0 ? `${unanswered}Sunucuya ulaşılamadı.` : `${before}${detail || otherwise}`
}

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

/** Somebody has too much to do, or did not get it all in time: the next attempt may go well. */
const passing = [408, 425, 429]

/**
 * The server has understood, and will not do it however often it is asked. A gateway's own page is no answer of the
 * server's; but what is too large for a gateway never comes past it.
 */
export const isRefusal = ({ status, body }: Pick<Reply, 'status' | 'body'>) =>
  status === 413 || (status >= 400 && status < 500 && body !== null && !passing.includes(status))

/** No answer came, or a gateway says that the server behind it is starting anew: it will be there in a moment. */
export const isAway = ({ status }: Pick<Reply, 'status'>) => [0, 502, 503, 504].includes(status)

/** Done or refused: there is nothing more to ask. */
export const isAnswered = (reply: Pick<Reply, 'status' | 'body'>) =>
  (reply.status > 0 && reply.status < 400) || isRefusal(reply)

type Failed = Pick<Reply, 'status' | 'detail'>

/** Nobody knows what became of it: a server that answers says why. */
export const isUnanswered = (reply: Failed) => isAway(reply) && !reply.detail

/** Why something was not done: no answer came, else what the server says, else our own words. */
export function failureText(reply: Failed, words: FailureWords, noAnswer = 'Sunucuya ulaşılamadı.'): string {
  const { otherwise, before = '', unanswered = before } = typeof words === 'string' ? { otherwise: words } : words
  return isUnanswered(reply) ? unanswered + noAnswer : `${before}${reply.detail || otherwise}`
}

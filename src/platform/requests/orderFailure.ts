import { failureText, type FailureWords, isUnanswered } from './failures'
import type { Reply } from '../server'

/**
 * Why an order was not carried out. Where no answer came, nobody knows: it may have been, and a second one would do it
 * twice. The caller reads again how things stand.
 */
export function orderFailureText(reply: Pick<Reply, 'status' | 'detail'>, words: FailureWords, waitedFor = 0): string {
  if (!isUnanswered(reply)) return failureText(reply, words)
  const { before = '', unanswered = before } = typeof words === 'string' ? {} : words
  const within = waitedFor ? durationText(waitedFor) : 'Sunucudan'
  return `${unanswered}${within} yanıt gelmedi. İşlem yine de yapılmış olabilir: yinelemeden önce durumu kontrol edin.`
}

const durationText = (limit: number) => (limit < 120_000 ? `${limit / 1000} saniyede` : `${limit / 60_000} dakikada`)

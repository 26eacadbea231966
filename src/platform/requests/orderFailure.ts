import { failureText, type FailureWords } from './failures'
import type { Reply } from '../server'

const noAnswer = 'Sunucudan yanıt gelmedi. İşlem yine de yapılmış olabilir: yinelemeden önce durumu kontrol edin.'

/**
 * Why an order was not carried out. Where no answer came, nobody knows: it may have been, and a second one would do it
 * twice. The caller reads again how things stand.
 */
export const orderFailureText = (reply: Pick<Reply, 'status' | 'detail'>, words: FailureWords) =>
  failureText(reply, words, noAnswer)

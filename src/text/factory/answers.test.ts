import { expect, it } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import { answerTo } from './answers'

const ask = (text: string): ChatMessage => ({ id: text, sender: 'user', text })
const answer = (text: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id: text,
  sender: 'tovin',
  text,
  ...more,
})
const failed = answer('❌ **Hata:** Disk dolu.')

it.each<[string, ChatMessage[], string | undefined]>([
  ['nothing where it was not asked', [ask('Başka'), answer('Bitti')], undefined],
  ['nothing while it waits', [ask('Rapor'), answer('Onay', { _isApprovalCard: true })], undefined],
  ['what is being written', [ask('Rapor'), answer('Yar', { isStreaming: true })], 'streaming'],
  ['what came of it', [ask('Rapor'), answer('Bitti'), ask('Başka'), failed], 'finished'],
  ['a failure', [ask('Rapor'), failed], 'broken'],
  ['a failure that was taken up again', [ask('Rapor'), failed, ask('devam et'), answer('Bitti')], 'finished'],
  ['a failure that was left', [ask('Rapor'), failed, ask('Başka'), answer('Bitti')], 'given up'],
  ['the last answer', [ask('Rapor'), failed, ask('Rapor'), answer('Bitti')], 'finished'],
])('tells %s', (_, cards, state) => {
  expect(answerTo('Rapor', cards)?.state).toBe(state)
})

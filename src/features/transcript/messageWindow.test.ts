// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import { answer, openChat, prompt, streaming } from '../../../tests/support/openChat'

beforeEach(() => localStorage.clear())

const turns = (count: number) =>
  Array.from({ length: count }, (_, index): ChatMessage =>
    index % 2 ? answer(`a${index}`, `yanıt ${index}`) : prompt(`p${index}`, `soru ${index}`),
  )
const waiting = (id: string, text: string) => ({
  id,
  text,
  status: 'queued' as const,
  created_at: Date.now() / 1000 + 60,
})

it('draws the newest cards, and older ones when asked', async () => {
  const { transcript } = await openChat(turns(150))
  expect(transcript.visibleMessages.value).toHaveLength(120)
  const counts = () =>
    [transcript.hiddenMessagesCount, transcript.hiddenPromptsCount, transcript.currentTurnCount].map(
      ({ value }) => value,
    )
  expect(counts()).toEqual([30, 15, 75])
  transcript.loadOlderMessages(40)
  expect([transcript.visibleMessageLimit.value, ...counts()]).toEqual([150, 0, 0, 75])
  transcript.showAllMessages()
  expect(transcript.visibleMessageLimit.value).toBe(200)
})

it('widens so far that a card is reached', async () => {
  const { transcript } = await openChat(turns(300))
  transcript.revealMessage('p250')
  expect(transcript.visibleMessageLimit.value).toBe(120)
  transcript.revealMessage('p0')
  expect(transcript.visibleMessageLimit.value).toBe(304)
})

it('puts what waits behind everything else, inside the window', async () => {
  const { transcript } = await openChat(
    turns(130),
    ['bir', 'iki', 'üç'].map((text) => waiting(`msg_queue_${text}`, text)),
  )
  const shown = transcript.visibleMessages.value.map(({ id }) => id)
  expect(shown).toHaveLength(120)
  expect([shown[0], ...shown.slice(-3)]).toEqual(['a13', 'msg_queue_bir', 'msg_queue_iki', 'msg_queue_üç'])
})

it('hides a waiting copy of the prompt that is being answered, but not an equal prompt that really waits', async () => {
  const { conversations, transcript } = await openChat([], [waiting('msg_queue_2', 'Devam et')])
  const copy = prompt('msg_queue_1', 'devam  et', { isQueued: true })
  conversations.arrangeCards([
    prompt('user_1', 'Devam et', { isQueued: false }),
    streaming('tovin_1'),
    copy,
    prompt('msg_queue_2', 'Devam et', { isQueued: true }),
  ])
  const shown = () => transcript.visibleMessages.value.map(({ id }) => id)
  expect(shown()).toEqual(['user_1', 'tovin_1', 'msg_queue_2'])
  conversations.arrangeCards(conversations.messages.value.slice(2))
  expect(shown()).toEqual(['msg_queue_1', 'msg_queue_2'])
})

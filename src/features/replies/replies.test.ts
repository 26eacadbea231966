// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import { answer, openChat, prompt } from '../../../tests/support/openChat'

beforeEach(() => localStorage.clear())

it('quotes an answer with the prompt before it, and a prompt alone', async () => {
  const text = 'Yanıt '.repeat(50)
  const { card, replies } = await openChat([prompt('p', 'Soru?'), answer('a', text)])
  replies.replyToMsg(card('a'))
  expect(replies.replyingToMessage.value).toMatchObject({
    id: 'a',
    conv_id: 'open',
    origin_conv_id: 'open',
    origin_project_id: 'tovin',
    origin_title: 'Ödeme',
    snippet: `${text.slice(0, 90)}...`,
    text_prefix: text.slice(0, 80),
    chain: [{ id: 'p', snippet: 'Soru?' }, { id: 'a' }],
  })
  expect(localStorage.getItem('tovin_composer_reply_draft_open')).toContain('"id":"a"')
  replies.replyToMsg(card('p'))
  expect(replies.replyingToMessage.value).not.toHaveProperty('chain')
})

it('names an answer that only used tools', async () => {
  const text = '⚡ 3 araç çalıştırıldı'
  const { card, replies } = await openChat([])
  expect(card('x')).toBeUndefined()
  expect(replies.referenceTo(answer('a', text, { toolCalls: [{}] }))).toMatchObject({
    snippet: 'Araç işlemleri',
    text_prefix: '',
  })
  expect(replies.referenceTo(answer('a', text))).toMatchObject({ snippet: 'Tovin yanıtı' })
})

it('takes the quote from the next prompt, and from one that is being edited', async () => {
  const { card, composer, replies, toast } = await openChat([prompt('p', 'Soru', { reply_to: { id: 'x' } })])
  const toasts = vi.spyOn(toast, 'showGuideToast')
  composer.editPrompt(card('p'))
  await vi.waitFor(() => expect(composer.editingPromptMessage.value).not.toBeNull())
  replies.cancelReply()
  expect(replies.replyingToMessage.value).toBeNull()
  expect(card('p')).toMatchObject({ reply_to: null })
  expect(toasts).toHaveBeenCalledWith(expect.stringContaining('Reply (alıntı) kaldırıldı.'), 'Reply Kaldırıldı')
})

const words = 'Bu yanıt yeterince uzun, çünkü onu yalnız sözlerinden yeniden tanımak gerekiyor; baştan sona.'
it.each([
  ['its id', { id: 'a' }, true],
  ['the beginning of its words', { id: 'old', text_prefix: words.slice(0, 80) }, true],
  ['a shorter beginning', { id: 'old', text_prefix: words.slice(0, 45) }, true],
  ['a beginning that is too short', { id: 'old', text_prefix: words.slice(0, 35), snippet: words.slice(0, 60) }, false],
  ['a piece of it', { id: 'old', snippet: `${words.slice(10, 50)}...` }, true],
  ['other words', { id: 'old', snippet: 'Bambaşka ve yeterince uzun bir metin' }, false],
])('leads from a message to the prompt that quotes %s', async (_what, reply_to, isFound) => {
  const later = prompt('r', '<!-- TOVIN_REPLY_CONTEXT_START -->x<!-- TOVIN_REPLY_CONTEXT_END -->Peki ya sonra?', {
    reply_to,
  })
  const { card, replies } = await openChat([
    prompt('before', 'Önce', { reply_to: { id: 'a' } }),
    answer('a', words),
    later,
  ])
  expect(replies.getReplyPromptsForMessage(card('a'))).toEqual(isFound ? [{ id: 'r', snippet: 'Peki ya sonra?' }] : [])
})

it.each<[string, ReplyTo, number]>([
  ['the open conversation', { origin_conv_id: 'open', origin_project_id: 'tovin' }, 1],
  ['one that was merged into it', { origin_conv_id: 'gone', origin_project_id: 'tovin' }, 1],
  ['another one in the list', { origin_conv_id: 'else', origin_project_id: 'tovin' }, 0],
  ['another project', { origin_conv_id: 'far', origin_project_id: 'pendro' }, 0],
  [
    'one of a sub-project, merged, too',
    { origin_conv_id: 'gone', origin_project_id: 'tovin', origin_subproject_id: 'x' },
    1,
  ],
])('leads from an answer to the quotes of %s: %j', async (_where, reply_to, count) => {
  const cards = [answer('step_1', 'Kısa'), prompt('p', 'Peki?', { reply_to: { id: 'step_1', ...reply_to } })]
  const { card, replies } = await openChat(cards)
  expect(replies.getReplyPromptsForMessage(card('step_1'))).toHaveLength(count)
})

it('does not lead to a prompt that joined the turn and stands in its card', async () => {
  const cards = [prompt('p', 'Yap\n\n[Eklenen İstem]: test et'), prompt('j', 'test et', { reply_to: { id: 'p' } })]
  const { card, replies } = await openChat(cards)
  expect(replies.getReplyPromptsForMessage(card('p'))).toEqual([])
})

it('knows a quoted prompt by its own words, also where a directive holds those of the reply', async () => {
  const asked = '[KRİTİK SİSTEM DİREKTİFİ: Önce planla, sonra uygula.]\n\nÖdeme akışının adımlarını sırayla anlat'
  const cards = [prompt('user_1', asked), answer('a', 'Adımlar'), prompt('r', 'uygula')]
  const { card, replies } = await openChat(cards)
  card('r').reply_to = replies.referenceTo(card('user_1'))
  card('user_1').id = 'stored'
  expect(replies.getReplyPromptsForMessage(card('stored'))).toHaveLength(1)
})

const touch = (x: number, y = 0, target?: Element) =>
  ({ touches: [{ clientX: x, clientY: y }], target: target ?? document.body }) as unknown as TouchEvent

it.each([
  [
    [
      [20, 10],
      [45, 12],
    ],
    true,
  ],
  [
    [
      [20, 10],
      [44, 12],
    ],
    false,
  ],
  [
    [
      [20, 16],
      [90, 16],
    ],
    false,
  ],
  [
    [
      [10, 30],
      [90, 30],
    ],
    false,
  ],
])('answers a card that is pulled over %j: %s', async (moves, isAnswered) => {
  const { card, replies } = await openChat([prompt('p', 'Soru')])
  const message: ChatMessage = card('p')
  replies.onMsgTouchStart(message, touch(0))
  for (const [x, y] of moves as [number, number][]) replies.onMsgTouchMove(message, touch(x, y))
  replies.onMsgTouchEnd(message)
  expect(replies.replyingToMessage.value?.id).toBe(isAnswered ? 'p' : undefined)
  expect(replies.userTouchStates).toEqual({})
})

it('leaves what moves by itself to the finger, and pulls no farther than 80 pixels', async () => {
  const { card, replies } = await openChat([prompt('p', 'Soru')])
  replies.onMsgTouchStart(card('p'), touch(0, 0, document.createElement('pre')))
  expect(replies.userTouchStates).toEqual({})
  replies.onMsgTouchStart(card('p'), touch(0))
  replies.onMsgTouchMove(card('p'), touch(300))
  expect(replies.userTouchStates.p).toMatchObject({ swiping: true, diffX: 80 })
})

it('copies what people read, and says so only when it was copied', async () => {
  const { card, replies } = await openChat([
    prompt('p', 'Soru <!-- TOVIN_REPLY_TO: {"id":"x"} -->'),
    answer('a', '> [!NOTE] Dikkat'),
    prompt('f', '[KRİTİK SİSTEM DİREKTİFİ: Yedek al.]\n\n<!-- TOVIN_ATTACHMENTS: [{"url":"/a.png"}] -->'),
  ])
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  await replies.copyMessageText(card('p'))
  await replies.copyMessageText(card('a'))
  await replies.copyMessageText(card('f'))
  expect(writeText.mock.calls.flat()).toEqual(['Soru', 'Dikkat'])
  expect(replies.copiedMsgId.value).toBe('a')
  writeText.mockRejectedValue(new Error('no'))
  document.execCommand = () => false
  await replies.copyMessageText(card('p'))
  expect(replies.copiedMsgId.value).toBe('a')
})

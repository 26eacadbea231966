// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { answer, prompt } from '../../../tests/support/openChat'
import { held, pageWith } from '../../../tests/support/conversationPage'
import { findQuoted } from '@/text/prompts/findQuoted'
import type { ReplyTo } from '@/wire/prompts'

const cards = [
  prompt('p1', 'Ödeme adımlarını anlat'),
  answer('s1', 'Adımlar: önce sepet, sonra ödeme.', { queueId: 'q1' }),
  prompt('p2', 'Ödeme adımlarını anlat', { queueId: 'q2' }),
  prompt('p3', 'Sepeti anlat bana'),
  answer('s3', 'Sepet'),
]

it.each<[string, string | undefined, ReplyTo | null, string | undefined]>([
  ['its id', 's1', null, 's1'],
  ['the id that it had in the queue', 'q2', null, 'p2'],
  ['no answer by the id of its prompt', 'q1', null, undefined],
  ['its words, the newest first', 'gone', { text_prefix: 'ödeme  Adımlarını anlat', sender: 'user' }, 'p2'],
  ['its snippet', undefined, { snippet: 'Adımlar: önce sepet...' }, 's1'],
  ['nothing that few words would fit', 'gone', { text_prefix: 'Adımlar' }, undefined],
  ['its prompt, where it had no words yet', 'gone', { chain: [{ id: 'p1' }, { id: 'gone' }] }, 's1'],
  ["its prompt's words", 'gone', { chain: [{ id: 'q1', text_prefix: 'Sepeti anlat bana' }, { id: 'gone' }] }, 's3'],
])('a quoted message is found by %s', (_by, id, quote, found) => {
  expect(findQuoted(cards, id, quote)?.id).toBe(found)
})

function page() {
  const listed = [
    { id: 'here', title: 'Burası', project_id: 'tovin' },
    { id: 'there', title: 'Orası', project_id: 'pendro' },
  ]
  const workspace = pageWith(listed, [
    { ...listed[0]!, messages: [prompt('p1', 'bir')] },
    { ...listed[1]!, messages: [prompt('p9', 'dokuz'), answer('s9', 'Dokuzuncu yanıt burada.')] },
  ])
  const shown: string[] = []
  workspace.reading.showCard = (id) =>
    workspace.conversations.messages.value.some((card) => card.id === id) && Boolean(shown.push(id))
  return { ...workspace, shown }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('a quote leads into another conversation and its project, and the reply that is being written stays', async () => {
  const { conversations, projects, replies, shown } = page()
  await conversations.loadConversation('here')
  const quote = { id: 's9', origin_conv_id: 'there', origin_project_id: 'pendro', origin_project_name: 'Pendro' }
  replies.replyingToMessage.value = quote
  replies.jumpToMessage(quote)
  await vi.advanceTimersByTimeAsync(500)
  expect(shown).toEqual(['s9'])
  expect(conversations.activeConversationId.value).toBe('there')
  expect(projects.selectedProject.value!.id).toBe('pendro')
  expect(replies.replyingToMessage.value).toEqual(quote)
})

it('names the project of a quote that is nowhere to be found', async () => {
  const { conversations, replies, toast, routes } = page()
  const say = vi.spyOn(toast, 'showGuideToast')
  await conversations.loadConversation('here')
  routes['GET /api/conversations/there'] = { status: 500 }
  replies.jumpToMessage({
    id: 'x',
    origin_conv_id: 'there',
    origin_project_id: 'pendro',
    origin_project_name: 'Pendro',
  })
  await vi.advanceTimersByTimeAsync(500)
  expect(say).toHaveBeenCalledWith("Bu alıntı 'Pendro' projesine aittir.", 'Farklı Projeden Alıntı', 'ℹ️')
})

it.each([404, 403])(
  'leaves its reader with a quote whose conversation cannot be read any more (%i)',
  async (status) => {
    const { conversations, replies, toast, routes } = page()
    const quote = { id: 's9', origin_conv_id: 'there' }
    const say = vi.spyOn(toast, 'showGuideToast')
    const shown = () => [conversations.isNewChatDraft.value, conversations.messages.value.map(({ id }) => id)]
    await conversations.fetchConversations()
    // What is in memory comes on screen before the server has answered.
    await conversations.loadConversation('there')
    await conversations.loadConversation('here')
    routes['GET /api/conversations/there'] = { status }
    replies.jumpToMessage(quote)
    await vi.advanceTimersByTimeAsync(500)
    expect(shown()).toEqual([false, ['p1']])
    expect(say).toHaveBeenCalledExactlyOnceWith(expect.any(String), 'Alıntı Açılamadı', '⚠️')
    conversations.startNewChat()
    replies.jumpToMessage(quote)
    await vi.advanceTimersByTimeAsync(500)
    expect(shown()).toEqual([true, []])
  },
)

it('leaves him in his own project, too, where he has quoted another one in a new chat', async () => {
  const { conversations, projects, replies, routes } = page()
  await conversations.loadConversation('there')
  await conversations.loadConversation('here')
  conversations.startNewChat()
  routes['GET /api/conversations/there'] = { status: 404 }
  replies.jumpToMessage({ id: 's9', origin_conv_id: 'there' })
  await vi.advanceTimersByTimeAsync(500)
  expect([conversations.isNewChatDraft.value, projects.placeOf().projectId]).toEqual([true, 'tovin'])
})

it('finds the conversation with the quote again, though the list has gone along to the other project', async () => {
  const { conversations, projects, replies, routes } = page()
  await conversations.loadConversation('there')
  await conversations.loadConversation('here')
  const gone = held({ status: 404 })
  routes['GET /api/conversations/there'] = gone.answer
  replies.jumpToMessage({ id: 's9', origin_conv_id: 'there' })
  await vi.advanceTimersByTimeAsync(100)
  await conversations.fetchConversations()
  gone.release()
  await vi.advanceTimersByTimeAsync(500)
  expect([conversations.activeConversationId.value, projects.placeOf().projectId]).toEqual(['here', 'tovin'])
})

it('does not call back a user who has meanwhile gone elsewhere', async () => {
  const { conversations, replies, shown } = page()
  await conversations.loadConversation('here')
  replies.jumpToMessage({ id: 's9', origin_conv_id: 'there' })
  void conversations.loadConversation('here')
  await vi.advanceTimersByTimeAsync(500)
  expect([conversations.activeConversationId.value, shown]).toEqual(['here', []])
})

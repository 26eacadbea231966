// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { allCode } from '../../../../tests/support/allCode'
import { held, pageWith } from '../../../../tests/support/conversationPage'
import { createMerging } from '../merging/merging'

const a = { id: 'a', title: 'Ödeme', messages: [{ id: 'a1', sender: 'user' as const, text: 'Planla' }] }

beforeEach(() => {
  localStorage.clear()
  window.alert = vi.fn()
})

async function openPage() {
  const page = pageWith([a], [a])
  await allCode()
  await page.conversations.fetchConversations(false, true)
  await page.conversations.loadConversation('a')
  /** Does something that is asked about first. */
  async function saidYes(deed: Promise<void>) {
    await vi.waitFor(() => expect(page.questions.question.value).not.toBeNull())
    page.questions.answer(true)
    await deed
  }
  return { ...page, saidYes }
}

it('makes one new chat, however often it is asked for, and takes the quote along', async () => {
  const { conversations, replies } = await openPage()
  replies.replyingToMessage.value = { id: 'a1', conv_id: 'a', origin_conv_id: 'a' }
  conversations.startNewChat()
  const id = conversations.activeConversationId.value!
  conversations.startNewChat()
  expect(conversations.activeConversationId.value).toBe(id)
  expect(replies.replyingToMessage.value).toMatchObject({ id: 'a1', conv_id: id, origin_conv_id: 'a' })
  expect(localStorage.getItem('tovin_is_new_chat_draft')).toBe('1')
  await conversations.loadConversation('a')
  expect(localStorage.getItem('tovin_is_new_chat_draft')).toBeNull()
})

it('begins another one while the first prompt of a new chat is uploading its file', async () => {
  const { attachments, composer, conversations, routes } = await openPage()
  routes['POST /api/chat/upload'] = held({}).answer
  conversations.startNewChat()
  const id = conversations.activeConversationId.value
  void composer.sendPrompt({ text: 'Bak', attachments: [attachments.addAttachedFile(new File(['x'], 'x.txt'))] })
  conversations.startNewChat()
  expect(conversations.activeConversationId.value).not.toBe(id)
})

it.each([
  [200, 'Yeni ad', ''],
  [500, 'Ödeme', 'Sohbet adı değiştirilemedi. Kayıt dolu'],
])('renames a conversation when the server answers %i', async (status, title, toast) => {
  const page = await openPage()
  page.routes['PATCH /api/conversations/a'] = { status, body: { detail: 'Kayıt dolu' } }
  const { openRenameModalCurrent, renameInput, submitRename } = page.conversations
  openRenameModalCurrent()
  renameInput.value = ' Yeni ad '
  await submitRename()
  expect(page.conversations.activeConversationTitle.value).toBe(title)
  expect(page.conversations.conversations.value[0]!.title).toBe(title)
  expect(page.toast.updateGuideToast.value).toBe(toast)
})

it('lists what holds after orders that only a gateway has answered: the server may have carried them out', async () => {
  const page = await openPage()
  const gateway = { status: 502, text: '<h1>Bad Gateway' }
  for (const order of ['PATCH /api/conversations/a', 'DELETE /api/conversations/c', 'POST /api/conversations/merge'])
    page.routes[order] = gateway
  const { openRenameModalCurrent, renameInput, submitRename, confirmDeleteConv } = page.conversations
  const titles = () => page.conversations.conversations.value.map(({ title }) => title)
  const tells = (...listed: object[]) => (page.routes['GET /api/conversations'] = { conversations: listed })

  tells({ ...a, title: 'Yeni ad' }, { id: 'b', title: 'Fatura' }, { id: 'c', title: 'Deneme' })
  openRenameModalCurrent()
  renameInput.value = 'Yeni ad'
  await submitRename()
  await vi.waitFor(() => expect(titles()).toEqual(['Yeni ad', 'Fatura', 'Deneme']))

  tells({ ...a, title: 'Yeni ad' }, { id: 'b', title: 'Fatura' })
  await page.saidYes(confirmDeleteConv('c'))
  expect(titles()).toEqual(['Yeni ad', 'Fatura'])

  const merging = page.insideOf(createMerging)
  for (const id of ['a', 'b']) merging.toggleSelectMergeConv(id)
  tells({ ...a, title: 'Birleşik' })
  await merging.mergeSelectedConversations()
  expect(window.alert).toHaveBeenCalledWith(expect.stringContaining('yine de yapılmış olabilir'))
  await vi.waitFor(() => expect(titles()).toEqual(['Birleşik']))

  page.routes['POST /api/conversations/a/continue-topic'] = gateway
  tells({ ...a, title: 'Ödeme #1' }, { id: 'n', title: 'Ödeme' })
  await page.conversations.continueTopicConversation('a')
  expect(window.alert).toHaveBeenLastCalledWith(expect.stringContaining('yine de yapılmış olabilir'))
  await vi.waitFor(() => expect(titles()).toEqual(['Ödeme #1', 'Ödeme']))
})

it('keeps a title that was typed before the first prompt as the user’s own', async () => {
  const page = await openPage()
  page.routes['PATCH /api/conversations/*'] = { status: 404, body: {} }
  const { startNewChat, openRenameModalCurrent, renameInput, submitRename, activeConversationId } = page.conversations
  startNewChat()
  openRenameModalCurrent()
  renameInput.value = 'Bütçe'
  await submitRename()
  page.conversations.touchConversationPromptTime(activeConversationId.value!, 1)
  const entry = page.conversations.conversations.value.find(({ id }) => id === activeConversationId.value)
  expect(entry).toMatchObject({ title: 'Bütçe', custom_title: true })
})

it.each([
  [200, true],
  [404, true],
  [500, false],
])('leaves a deleted conversation when the server answers %i', async (status, isGone) => {
  const page = await openPage()
  page.routes['DELETE /api/conversations/a'] = { status, body: {} }
  await page.saidYes(page.conversations.confirmDeleteConv('a'))
  expect(page.conversations.activeConversationId.value === 'a').toBe(!isGone)
  expect(window.alert).toHaveBeenCalledTimes(isGone ? 0 : 1)
})

it.each([
  ['the server', {}],
  ['only a gateway', { status: 502, text: '<h1>Bad Gateway' }],
])('lets what waits in a conversation go with it when its owner deletes it and %s answers', async (_who, answer) => {
  const page = await openPage()
  await page.composer.sendPrompt({ text: 'Sonra', how: 'queue' })
  page.routes['DELETE /api/conversations/a'] = answer
  page.routes['GET /api/conversations/a'] = { status: 404, body: {} }
  page.routes['GET /api/conversations'] = { conversations: [] }
  page.routes['GET /api/chat/status'] = {}
  await page.saidYes(page.conversations.confirmDeleteConv('a'))
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect([page.composer.inputPrompt.value, page.toast.updateGuideToast.value]).toEqual(['', ''])
})

it('says that a deletion has failed also where the question about it hangs', async () => {
  const page = await openPage()
  page.routes['DELETE /api/conversations/a'] = { status: 502, text: '<h1>Bad Gateway' }
  page.routes['GET /api/conversations/a'] = () => new Promise(() => {})
  const patience = vi.spyOn(AbortSignal, 'timeout').mockReturnValue(AbortSignal.abort())
  await page.saidYes(page.conversations.confirmDeleteConv('a'))
  patience.mockRestore()
  expect(window.alert).toHaveBeenCalledOnce()
})

it('closes a conversation when its work is done, and opens it again', async () => {
  const page = await openPage()
  const { toggleCloseCurrentConv, confirmCloseOnly, activeConversationPendingClose, activeConversationIsClosed } =
    page.conversations
  page.routes['PATCH /api/conversations/a'] = { status: 'pending_close' }
  page.routes['GET /api/conversations'] = { conversations: [{ ...a, pending_close: true }] }
  await toggleCloseCurrentConv()
  await confirmCloseOnly()
  expect([activeConversationPendingClose.value, activeConversationIsClosed.value]).toEqual([true, false])
  expect(page.conversations.archiveConversations.value).toHaveLength(1)

  page.conversations.applyClosing('a', 'closed', { id: 'a', closed_at: 1234 })
  expect([activeConversationPendingClose.value, activeConversationIsClosed.value]).toEqual([false, true])
  expect(page.conversations.vaultConversations.value[0]).toMatchObject({ closed_at: 1234, is_vaulted: true })

  page.routes['PATCH /api/conversations/a'] = {}
  page.routes['GET /api/conversations'] = { conversations: [a] }
  await page.saidYes(toggleCloseCurrentConv())
  expect(activeConversationIsClosed.value).toBe(false)
  expect(page.toast.updateGuideToast.value).toBe('"Ödeme" açık tutuldu.')
  expect(localStorage.getItem('tovin_conv_closed_at_map')).toBe('{}')
})

it.each([
  ['close', false, 'Sohbet kapatılırken hata oluştu. Kayıt dolu'],
  ['open', true, 'Sohbet durumu güncellenirken hata oluştu. Kayıt dolu'],
])('says why a conversation could not be told to %s', async (_, isClosed, words) => {
  const page = await openPage()
  page.conversations.applyClosing('a', isClosed ? 'closed' : 'open')
  page.routes['PATCH /api/conversations/a'] = { status: 409, body: { detail: 'Kayıt dolu' } }
  const { toggleCloseCurrentConv, confirmCloseOnly, activeConversationIsClosed } = page.conversations
  if (isClosed) await page.saidYes(toggleCloseCurrentConv())
  else await toggleCloseCurrentConv().then(confirmCloseOnly)
  expect(window.alert).toHaveBeenCalledWith(words)
  expect([activeConversationIsClosed.value, page.toast.updateGuideToast.value]).toEqual([isClosed, ''])
})

it('goes on with the topic of a closed conversation, once', async () => {
  const page = await openPage()
  page.routes['POST /api/conversations/a/continue-topic'] = {
    new_conversation: { id: 'n', title: 'Ödeme #4' },
    part_number: 3,
  }
  const { continueTopicConversation, activeConversationId, activeNextPartNumber, messages } = page.conversations
  await Promise.all([continueTopicConversation(), continueTopicConversation()])
  expect(page.sent('POST /api/conversations/a/continue-topic')).toHaveLength(1)
  expect([activeConversationId.value, messages.value.length, activeNextPartNumber.value]).toEqual(['n', 0, 4])
  expect(page.toast.updateGuideToast.value).toBe(
    "Önceki sohbet #3 olarak arşivlendi ve 'Ödeme #4' adıyla yeni sohbet açıldı.",
  )
})

it.each<[string, (page: Awaited<ReturnType<typeof openPage>>) => unknown, string]>([
  ['goes along from the conversation that it ends', () => {}, 'n'],
  ['stays in another one that was opened meanwhile', ({ conversations }) => conversations.loadConversation('b'), 'b'],
  ['stays with what he has gone on to write', ({ composer }) => (composer.inputPrompt.value += ' sürüyor'), 'a'],
])('%s, when the next part of a topic comes late', async (_, meanwhile, opened) => {
  const page = await openPage()
  const reply = held({ new_conversation: { id: 'n' }, base_title: 'Ödeme', part_number: 3, reused_existing: true })
  page.routes['POST /api/conversations/a/continue-topic'] = reply.answer
  page.composer.inputPrompt.value = 'Yarım kalan istem'
  const continued = page.conversations.continueTopicConversation()
  await meanwhile(page)
  reply.release()
  await continued
  expect(page.conversations.activeConversationId.value).toBe(opened)
  expect(page.toast.updateGuideToast.value).toContain(opened === 'n' ? 'sohbetine geçildi' : "listesindeki 'Ödeme' ile")
})

it.each<[string, string, string]>([
  ['b', '', 'a'],
  ['c', '', 'c'],
  ['d', 'Yarım kalan istem', 'd'],
  ['d', '', 'a'],
])('after a merge of a and b, who stands in %s with "%s" in the field reads %s', async (id, written, opened) => {
  const page = await openPage()
  page.conversations.conversations.value = [{ id: 'a' }, { id: 'b' }]
  const reply = held({ target_conversation_id: 'a' })
  page.routes['POST /api/conversations/merge'] = reply.answer
  await page.conversations.loadConversation('d')
  const merging = page.insideOf(createMerging)
  for (const chosen of ['a', 'b']) merging.toggleSelectMergeConv(chosen)
  const merged = merging.mergeSelectedConversations()
  if (id !== 'd') await page.conversations.loadConversation(id)
  page.composer.inputPrompt.value = written
  reply.release()
  await merged
  expect(page.conversations.activeConversationId.value).toBe(opened)
})

it('merges the chosen conversations into the open one and shows it', async () => {
  const page = await openPage()
  const series = [a, { id: 'b', title: 'Ödeme #2' }, { id: 'c', title: 'Fatura' }]
  page.conversations.conversations.value = series
  page.routes['POST /api/conversations/merge'] = { status: 409, body: { detail: 'Yanıt sürüyor' } }
  const {
    startMergeFromConv,
    selectRelatedFamilyConvs,
    mergeCustomTitle,
    mergeSelectedConversations,
    selectedMergeConvIds,
  } = page.insideOf(createMerging)
  startMergeFromConv(series[1]!)
  selectRelatedFamilyConvs(series[1]!)
  expect(mergeCustomTitle.value).toBe('Ödeme')
  await mergeSelectedConversations()
  expect(window.alert).toHaveBeenCalledWith('Birleştirme hatası: Yanıt sürüyor')
  expect(selectedMergeConvIds.value).toEqual(['b', 'a'])

  page.routes['POST /api/conversations/merge'] = { target_conversation_id: 'a', total_turns: 7 }
  await mergeSelectedConversations()
  expect(page.sent('POST /api/conversations/merge')[1]!.body).toEqual({
    conversation_ids: ['b', 'a'],
    target_conversation_id: 'a',
    new_title: null,
    delete_sources: true,
  })
  expect(page.conversations.isMergeMode.value).toBe(false)
  expect(page.toast.updateGuideToast.value).toBe('🔗 2 sohbet "Ödeme" konusuyla birleştirildi (7 istem).')
})

it('offers to continue an interrupted answer again when that was refused', async () => {
  const page = await openPage()
  page.conversations.addCard({ id: 't', sender: 'tovin', text: 'Yarım', canResume: true })
  page.routes['POST /api/chat/resume'] = { status: 409, body: {} }
  await page.conversations.resumeActiveConversation()
  const cards = page.conversations.messages.value
  expect(cards.find(({ id }) => id === 't')!.canResume).toBe(true)
  expect(cards.at(-1)).toMatchObject({ isStreaming: false, text: '❌ Devam ettirme hatası: Bilinmeyen hata' })
  expect(page.turns.isGenerating.value).toBe(false)

  const before = cards.length
  await page.conversations.resumeActiveConversation()
  expect(page.conversations.messages.value).toHaveLength(before)
})

it('continues a sub-task in its own conversation, and its answer where it broke off', async () => {
  const page = await openPage()
  const cards = () => page.conversations.messages.value.map(({ id }) => id)
  page.conversations.addCard({ id: 't', sender: 'tovin', text: 'Yarım', canResume: true, parallelConvId: 'side' })
  page.conversations.addCard({ id: 'u', sender: 'user', text: 'Sonra' })
  page.routes['POST /api/chat/resume'] = {}
  await page.conversations.resumeActiveConversation(
    null,
    page.conversations.messages.value.find(({ id }) => id === 't'),
  )
  expect(page.sent('POST /api/chat/resume')[0]!.body.conversation_id).toBe('side')
  expect(cards().slice(cards().indexOf('t'))).toEqual(['t', expect.stringMatching(/^tovin_/), 'u'])
  // The server told this before it was asked.
  page.turns.handleChatEvent({ type: 'heartbeat', tasks: {} })
  expect(page.conversations.messages.value.at(-2)).toMatchObject({ isStreaming: true })
  page.turns.handleChatEvent({ type: 'done', conversation_id: 'side', response: 'Bitti.' })
  expect(page.conversations.messages.value.at(-2)).toMatchObject({ text: 'Bitti.', isStreaming: false })
  expect(page.turns.isGenerating.value).toBe(false)
})

it('keeps a half-typed title while its dialog is closed, and the saved one once it is saved', async () => {
  const page = await openPage()
  page.routes['PATCH /api/conversations/a'] = { status: 500, body: {} }
  const { openRenameModal, renameInput, showRenameModal, submitRename } = page.conversations
  openRenameModal({ id: 'a', title: 'Ödeme' })
  renameInput.value = 'Ödeme ve ia'
  showRenameModal.value = false
  openRenameModal({ id: 'b', title: 'Fatura' })
  expect(renameInput.value).toBe('Fatura')
  openRenameModal({ id: 'a', title: 'Ödeme' })
  expect(renameInput.value).toBe('Ödeme ve ia')
  await submitRename()
  openRenameModal({ id: 'a', title: 'Ödeme' })
  expect(renameInput.value).toBe('Ödeme ve ia')
  page.routes['PATCH /api/conversations/a'] = { status: 200, body: {} }
  await submitRename()
  openRenameModal({ id: 'a', title: 'Ödeme planı' })
  expect(renameInput.value).toBe('Ödeme planı')
})

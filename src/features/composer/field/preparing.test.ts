// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { withPrepared } from './preparing'

it.each([
  ['comes into an empty field', '', '', 'Yeni', 'Yeni'],
  ['stands below what is half written', 'Yarım', '', 'Yeni', 'Yarım\n\nYeni'],
  ['takes the place of an untouched one', 'Eski ', 'Eski ', '@Can ', '@Can '],
  ['takes its place below what is half written', 'Yarım\n\nEski', 'Eski ', 'Yeni', 'Yarım\n\nYeni'],
  ['leaves what was changed', 'Eski, ama kısa', 'Eski', 'Yeni', 'Eski, ama kısa\n\nYeni'],
  ['leaves what only ends alike', 'Çok Eski', 'Eski', 'Yeni', 'Çok Eski\n\nYeni'],
  ['stands once, however often it is asked for', 'Yarım\n\nYeni', 'Yeni', 'Yeni', 'Yarım\n\nYeni'],
  ['stands once, also where an earlier page prepared it', 'Yarım\n\nYeni', '', 'Yeni', 'Yarım\n\nYeni'],
  [
    'stands once, also where its owner has written on in it',
    'Yarım\n\nYeni, ama kısa',
    'Yeni',
    'Yeni',
    'Yarım\n\nYeni, ama kısa',
  ],
  ['stands beside a longer word', 'Yenilik', '', 'Yeni', 'Yenilik\n\nYeni'],
  ['comes after one that was sent', '', 'Eski', 'Yeni', 'Yeni'],
  ['only goes when nothing follows it', 'Yarım\n\nEski', 'Eski', '', 'Yarım'],
])('a prepared prompt %s', (_, draft, earlier, text, result) => expect(withPrepared(draft, earlier, text)).toBe(result))

it('comes before its owner, wherever he is', async () => {
  const closed = { id: 'c1', title: 'Ödeme', is_closed: true, messages: [] }
  const { network } = fakeNetwork({ 'GET /api/conversations/c1': closed })
  const { composer, conversations, screens } = createWorkspace(network)
  await conversations.loadConversation('c1')
  const field = document.body.appendChild(document.createElement('div'))
  field.tabIndex = 0
  composer.chatTextarea.value = field
  screens.switchMainScreen('tasks')
  conversations.isMobileSidebarOpen.value = true
  expect(conversations.activeConversationIsClosed.value).toBe(true)

  await composer.preparePrompt('@Can ')
  expect([screens.activeMainScreen.value, conversations.isMobileSidebarOpen.value]).toEqual(['chat', false])
  expect(conversations.activeConversationIsClosed.value).toBe(false)
  expect(field.textContent).toBe('@Can ')
  expect(document.activeElement).toBe(field)
})

it('gives way to the next one, unless its owner has written it himself', async () => {
  const { composer } = createWorkspace(fakeNetwork().network)
  await composer.preparePrompt('Kendi sözüm', true)
  await composer.preparePrompt('Hazır')
  await composer.preparePrompt('Yeni')
  expect(composer.inputPrompt.value).toBe('Kendi sözüm\n\nYeni')
})

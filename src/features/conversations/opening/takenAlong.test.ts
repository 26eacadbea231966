// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { pageWith } from '../../../../tests/support/conversationPage'

type Page = ReturnType<typeof pageWith>

beforeEach(() => localStorage.clear())

it.each<[string, (page: Page) => unknown, boolean]>([
  ['waits', () => {}, true],
  ['sees his new chat get its final id', ({ conversations }) => conversations.adoptConversationId('final'), true],
  ['opens another conversation', ({ conversations }) => conversations.showConversation('b'), false],
  ['goes to another screen', ({ screens }) => screens.switchMainScreen('tasks'), false],
  ['writes', ({ composer }) => composer.setDraft('Bir'), false],
  ['speaks', ({ voice }) => (voice.isVoiceRecording.value = true), false],
  ['locks the page', ({ users }) => (users.isAppSessionLocked.value = true), false],
])('whoever asks for a conversation and then %s', (_, act, isTakenAlong) => {
  const page = pageWith([])
  page.voice.voiceDraftCardOpen.value = true
  page.conversations.showConversation('a')
  const mayTakeAlong = page.conversations.mayTakeAlong()
  act(page)
  expect(mayTakeAlong()).toBe(isTakenAlong)
})

it('takes along where nothing was shown before, and from a conversation that is gone', () => {
  const { composer, conversations } = pageWith([])
  const fromNowhere = conversations.mayTakeAlong()
  conversations.showConversation('a')
  expect(fromNowhere()).toBe(true)
  const fromMerged = conversations.mayTakeAlong(['a'])
  composer.setDraft('Bir')
  expect(fromMerged()).toBe(true)
})

// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import type { AttachedFile } from '../attachments/contract'
import { pageWith } from '../../../tests/support/conversationPage'

const now = 1_800_000_000_000
const key = 'tovin_refresh_restore_snapshot'

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  vi.useFakeTimers({ now })
})
afterEach(() => void vi.useRealTimers())

it.each([
  ['179 s later', now + 179_000, true],
  ['181 s later', now + 181_000, false],
  ['on a clock that was set back', now - 1000, false],
])('a snapshot is valid %s: %s', (_, later, isValid) => {
  const { snapshot, conversations } = pageWith([])
  conversations.showConversation('a')
  snapshot.captureRefreshRestoreSnapshot()
  vi.setSystemTime(later)
  expect(snapshot.readPendingRefreshRestoreSnapshot()?.conv_id).toBe(isValid ? 'a' : undefined)
  expect(localStorage.getItem(key) !== null).toBe(isValid)
})

it('keeps the place in both stores, and the selection for a start without them', () => {
  const { snapshot, conversations, reading, projects } = pageWith([])
  localStorage.setItem('tovin_selected_subproj_id', 'mobil')
  localStorage.setItem('tovin_scroll_a', JSON.stringify({ scroll_top: 70 }))
  conversations.showConversation('a')
  reading.setBookmark('a', 'm')
  expect(snapshot.captureRefreshRestoreSnapshot(true)).toMatchObject({
    conv_id: 'a',
    project_id: projects.selectedProject.value?.id,
    scroll_state: { conv_id: 'a', scroll_top: 70 },
    had_bookmark: true,
    is_manual_refresh: true,
  })
  expect(sessionStorage.getItem(key)).toBe(localStorage.getItem(key))
  expect(localStorage.getItem('tovin_selected_subproj_id')).toBeNull()
  snapshot.clearPendingRefreshRestoreSnapshot()
  expect([sessionStorage.getItem(key), localStorage.getItem(key)]).toEqual([null, null])
})

it('starts without what was damaged', () => {
  localStorage.setItem('tovin_composer_attachments_draft', '[null,{"url":5},{"url":"/api/uploads/x.pdf"}]')
  localStorage.setItem('tovin_composer_reply_draft', '7')
  const { attachments, replies, snapshot } = pageWith([])
  snapshot.startComposerDraftExtras()
  expect([attachments.attachedFiles.value.length, replies.replyingToMessage.value]).toEqual([1, null])
})

it('gives the composer back its reply and the files that the server has', async () => {
  const before = pageWith([])
  before.conversations.showConversation('a')
  before.snapshot.startComposerDraftExtras()
  before.replies.replyingToMessage.value = { id: 'm1' }
  before.attachments.attachedFiles.value = [
    { id: '1', url: '/api/uploads/x.pdf' },
    { id: '2', url: 'blob:x' },
  ] as AttachedFile[]
  await nextTick()

  const after = pageWith([])
  after.snapshot.startComposerDraftExtras()
  expect(after.replies.replyingToMessage.value).toEqual({ id: 'm1', conv_id: 'a' })
  expect(after.attachments.attachedFiles.value.map(({ id }) => id)).toEqual(['1'])
  after.snapshot.clearComposerReplyDraft()
  expect(Object.keys(localStorage).filter((name) => name.startsWith('tovin_composer_reply'))).toEqual([])
})

it('forgets a quote that was used in another conversation where it was taken, and no other', async () => {
  const { conversations, replies, snapshot } = pageWith([])
  conversations.showConversation('a')
  snapshot.startComposerDraftExtras()
  replies.replyingToMessage.value = { id: 'step_2', origin_conv_id: 'a' }
  await nextTick()
  const other = JSON.stringify({ id: 'step_2', origin_conv_id: 'c' })
  localStorage.setItem('tovin_composer_reply_draft_c', other)
  conversations.showConversation('b')
  snapshot.clearComposerReplyDraft()
  const left = Object.keys(localStorage).filter((name) => name.startsWith('tovin_composer_reply'))
  expect(left).toEqual(['tovin_composer_reply_draft_c'])
})

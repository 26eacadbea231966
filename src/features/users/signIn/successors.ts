import { ref } from 'vue'
import {
  closeTab,
  ACCOUNT,
  GREETING,
  isLockRequired,
  isTakenOver,
  opensLocked,
  REQUIRED,
  USER_TOKEN,
} from '@/platform/lockRules'
import { accountHere } from '@/platform/places'
import { localStore, tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import { isAdministrator } from '../rights'

const LOOK_EVERY_MS = 200
/** By then an upload has ended, one way or the other. */
const FILES_END_WITHIN_MS = 240_000
/** The next page takes up what is stored already. */
const REST_ENDS_WITHIN_MS = 10_000

const takenOver = 'Bu cihazda başka bir kullanıcı giriş yaptı. Devam etmek için yeniden giriş yapın.'

type Neighbours = Pick<Workspace, 'attachments' | 'composer' | 'delivery' | 'documents' | 'users' | 'voice'>

/**
 * A page is one person's for as long as it lives. When somebody else signs in, here or in another tab, it begins anew:
 * nothing is left in it that the one before had open, was told or has typed.
 */
export function createSuccessors(workspace: Neighbours) {
  const { attachments, composer, delivery, documents, users, voice } = workspace
  /** What its person has pressed is being brought to an end, while the next one waits. */
  const isEnding = ref(false)
  let isGoing = false
  let greeting = ''

  /** A file would end with the page, and what is being said would wait until its speaker is back. */
  async function letFinish() {
    const began = Date.now()
    const isUnderWay = () => {
      const hasFiles = attachments.isUploading() || composer.isSending.value || documents.mdViewerIsSending.value
      const isHeard = voice.isVoiceRecordingOrProcessingNow()
      const isStored = isHeard || delivery.pendingPromptDeliveries().length > 0
      const limit = hasFiles ? FILES_END_WITHIN_MS : isStored ? REST_ENDS_WITHIN_MS : 0
      return Date.now() - began < limit
    }
    isEnding.value = true
    if (voice.isVoiceRecording.value) void voice.finishVoiceToDraft()
    while (isUnderWay()) await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS))
    isEnding.value = false
  }

  /** Once its person's last words are safe. He may be back by then. */
  async function beginAnew(words = '') {
    greeting = words
    if (isGoing) return
    isGoing = users.isAppSessionLocked.value = true
    // What the server tells by itself is for the next one from now on.
    delivery.initChatWs()
    if (composer.editedPrompt.value) await composer.leaveEdit()
    // Where he has signed in, that was waited for before.
    if (!greeting) await letFinish()
    if (!users.isOwnPage()) {
      tabStore.write(GREETING, greeting)
      return location.reload()
    }
    isGoing = false
    delivery.initChatWs()
    users.isAppSessionLocked.value = opensLocked(localStore, tabStore)
  }

  /** What is decided in one tab holds in all: about the lock, and who works on this device. */
  function look() {
    users.appLockRequired.value = isLockRequired(localStore)
    if (!users.isOwnPage()) {
      if (isGoing) return
      users.userLoginError.value = takenOver
      return void beginAnew()
    }
    const account = accountHere()
    if (account && account.id !== users.currentUserAccount.value.id) {
      users.currentUserAccount.value = account
      users.isAdminAuthenticated.value = isAdministrator(account)
    }
    if (users.appLockRequired.value && isTakenOver(localStore, tabStore)) lock()
  }

  function lock() {
    closeTab(tabStore)
    users.isAppSessionLocked.value = true
    users.userLoginError.value = takenOver
  }

  /** Without the lock, whoever signs in again in one tab has done so in all. */
  function unlockAgain() {
    const isSignedIn = users.isOwnPage() && users.userToken() !== ''
    if (!isSignedIn || isGoing || users.appLockRequired.value) return
    users.isAppSessionLocked.value = false
    users.isAdminAuthenticated.value = isAdministrator(users.currentUserAccount.value)
  }

  function startLooking() {
    window.addEventListener('storage', ({ key }) => {
      if (key === null || key === ACCOUNT || key === REQUIRED) look()
      else if (key === USER_TOKEN) unlockAgain()
    })
    // A tab that slept may have heard nothing.
    document.addEventListener('visibilitychange', look)
    look()
  }

  return { isEnding, letFinish, beginAnew, look, startLooking }
}

export type Successors = ReturnType<typeof createSuccessors>

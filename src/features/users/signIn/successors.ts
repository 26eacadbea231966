import { ref } from 'vue'
import { ownerAccount } from '@/config/owner'
import {
  ACCOUNT,
  closeTab,
  COMING,
  GREETING,
  isLockRequired,
  isTakenOver,
  opensLocked,
  REQUIRED,
} from '@/platform/lockRules'
import { localStore, tabStore } from '@/platform/storage'
import { plainName } from '@/text/plainName'
import type { Workspace } from '@/workspace'
import type { UserAccount } from '../contract'
import { isAdministrator } from '../rights'
import { changeHands, storeAside, storeInPlace } from './belongings'

/** Whose things lie in this tab's own storage. */
const TAB_OF = 'tovin_tab_of'
const LOOK_EVERY_MS = 200
/** By then an upload has ended, one way or the other. */
const FILES_END_WITHIN_MS = 240_000
/** The next page takes up what is stored already. */
const REST_ENDS_WITHIN_MS = 10_000

const takenOver = 'Bu cihazda başka bir kullanıcı giriş yaptı. Devam etmek için yeniden giriş yapın.'

type Neighbours = Pick<Workspace, 'attachments' | 'composer' | 'delivery' | 'documents' | 'users' | 'voice'>

export const nameOf = (name: string | undefined) => plainName(name || ownerAccount.username)
/** Until he signs in for the first time, the owner's id is not known. */
const personOf = ({ username }: Partial<UserAccount>) => nameOf(username)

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

  const owner = users.pageOwner
  const signedIn = () => {
    const account = localStore.readJson<UserAccount>(ACCOUNT)
    return account?.id ? account : owner
  }
  const isSame = (one: Partial<UserAccount>, other: Partial<UserAccount>) =>
    one.id === other.id || personOf(one) === personOf(other)
  const isOwn = (account: Partial<UserAccount>) => isSame(account, owner)
  const isOwnPage = () => isOwn(signedIn())

  /** A file would end with the page, and a prompt go out with the next one's rights. */
  async function letFinish() {
    const began = Date.now()
    const isUnderWay = () => {
      const hasFiles = attachments.isUploading() || composer.isSending.value || documents.mdViewerIsSending.value
      // One that still runs is paused behind the lock, and ends with the page.
      const isHeard = voice.isVoiceRecordingOrProcessingNow() && !voice.isVoiceRecording.value
      // Once the next one has signed in, his page sends a prompt as well as this one.
      const isStored = isHeard || (!isGoing && delivery.pendingPromptDeliveries().length > 0)
      const limit = hasFiles ? FILES_END_WITHIN_MS : isStored ? REST_ENDS_WITHIN_MS : 0
      return Date.now() - began < limit
    }
    isEnding.value = true
    while (isUnderWay()) await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS))
    isEnding.value = false
  }

  /** What lies in this tab's storage is for whoever works on the device. Answers whether somebody else's lay there. */
  function changeTab(account: UserAccount): boolean {
    const before = tabStore.read(TAB_OF) ?? personOf(owner)
    tabStore.write(TAB_OF, personOf(account))
    return changeHands(tabStore, before, personOf(account))
  }

  /** The device is his who has signed in at this page. */
  function receive(account: UserAccount) {
    storeInPlace()
    changeHands(localStore, personOf(signedIn()), personOf(account))
    changeTab(account)
    localStore.writeJson(ACCOUNT, account)
    localStore.remove(COMING)
    // Where nothing can be stored, no page would begin as his.
    if (!isOwnPage()) storeAside(personOf(owner))
  }

  /** Once its person's last words are safe. He may be back by then. */
  async function beginAnew(words = '') {
    greeting = words
    if (isGoing) return
    isGoing = users.isAppSessionLocked.value = true
    if (composer.editedPrompt.value) await composer.leaveEdit()
    if (voice.isVoiceRecording.value) void voice.finishVoiceToDraft()
    await letFinish()
    if (!isOwnPage()) {
      tabStore.write(GREETING, greeting)
      return location.reload()
    }
    isGoing = false
    users.isAppSessionLocked.value = opensLocked(localStore, tabStore)
  }

  /** What is decided in one tab holds in all: about the lock, and who works on this device. */
  function look() {
    users.appLockRequired.value = isLockRequired(localStore)
    const account = signedIn()
    if (isGoing && !isOwn(account)) return
    storeInPlace()
    changeTab(account)
    if (!isOwn(account)) {
      storeAside(personOf(owner))
      users.userLoginError.value = takenOver
      return void beginAnew()
    }
    if (account.id !== users.currentUserAccount.value.id) knowOwner(account)
    if (users.appLockRequired.value && isTakenOver(localStore, tabStore)) lock()
  }

  function lock() {
    closeTab(tabStore)
    users.isAppSessionLocked.value = true
    users.userLoginError.value = takenOver
  }

  function knowOwner(account: UserAccount) {
    users.currentUserAccount.value = account
    users.isAdminAuthenticated.value = isAdministrator(account)
  }

  function startLooking() {
    // The browser may bring back a tab from before somebody else came. It has led the device back to its place.
    const places = tabStore.keys().filter((key) => tabStore.read(key) === localStore.read(key))
    if (changeTab(signedIn())) {
      localStore.remove(...places)
      return location.reload()
    }
    window.addEventListener('storage', ({ key }) => (key === null || key === ACCOUNT || key === REQUIRED) && look())
    // A tab that slept may have heard nothing.
    document.addEventListener('visibilitychange', look)
    look()
  }

  return {
    isEnding,
    isOwn,
    isOwnPage,
    isSignedIn: (account: UserAccount) => isSame(account, signedIn()),
    letFinish,
    receive,
    beginAnew,
    startLooking,
  }
}

export type Successors = ReturnType<typeof createSuccessors>

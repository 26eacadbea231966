import { shell } from '@/platform/shell'
import { readPlace } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { LoadConversationOptions } from '../contract'
import type { OpenConversation } from './openConversation'

type Neighbours = Pick<
  Workspace,
  'composer' | 'conversations' | 'snapshot' | 'projects' | 'notices' | 'voice' | 'updates'
>

/** The chat is empty, nothing is about to come back into it, and its owner has begun nothing else. */
export function mayOpenByItself({
  conversations,
  snapshot,
  updates,
}: Pick<Workspace, 'conversations' | 'snapshot' | 'updates'>) {
  const isRestoring =
    readPlace('tovin_active_conv_id') ||
    snapshot.pendingRefreshRestore.value?.conv_id ||
    snapshot.readPendingRefreshRestoreSnapshot()?.conv_id
  const isEmpty = !conversations.activeConversationId.value && !conversations.isNewChatDraft.value
  return isEmpty && !isRestoring && !updates.isUserWritingPrompt()
}

/** The conversation is open, and nobody speaks there or changes a prompt that waits in it. */
export const isAtRest = (
  { composer, conversations, voice }: Pick<Workspace, 'composer' | 'conversations' | 'voice'>,
  id: string,
) =>
  conversations.activeConversationId.value === id &&
  !composer.editingQueuedMessage.value &&
  !voice.isVoicePromptActive()

/** Which conversation opens by itself when the page starts, a project is selected or the list was refreshed. */
export function createSelection(workspace: Neighbours, view: OpenConversation) {
  const { activeConversationId, loadedConversationId, isNewChatDraft, hasLoadFailed } = view.cells
  const listed = () => workspace.conversations.conversations.value
  const isListed = (id: string | null | undefined) => listed().some((one) => one.id === id)

  /** Where this device was last: it may have been merged since, and be in no list. */
  const lastBefore = readPlace('tovin_active_conv_id')

  async function selectByItself(autoSelectLatest: boolean, preventAutoSelect: boolean) {
    const saved = savedConversation()
    const isNothingShown = !loadedConversationId.value || !activeConversationId.value
    const mayOpen = !preventAutoSelect && !isNewChatDraft.value && !isBusyElsewhere()
    if (mayOpen && (autoSelectLatest || (isNothingShown && saved))) await openFitting(saved, autoSelectLatest)
    else if (hasLoadFailed.value || hasBegunUnseen())
      await workspace.conversations.loadConversation(activeConversationId.value!)
  }

  /** What was asked in a new chat came from another tab, or from a page that ended with it. */
  const hasBegunUnseen = () => isNewChatDraft.value && isListed(activeConversationId.value)

  const isBusyElsewhere = () =>
    workspace.notices.isFocusingNotificationTarget.value ||
    (Boolean(loadedConversationId.value) && workspace.voice.isVoicePromptActive())

  async function openFitting(saved: string | null, autoSelectLatest: boolean) {
    const last = lastConversation(saved, autoSelectLatest)
    if (last) {
      const isShown = last === loadedConversationId.value || isSomebodyWriting()
      if (isShown || (await workspace.conversations.loadConversation(last, restoreOptions(last)))) return
      const hasUserGoneOn = activeConversationId.value !== last
      // One that could not be read stays: somebody may be writing into it already. The next refresh tries it again.
      if (hasUserGoneOn || !view.missing.has(last)) return
      // His words were meant for no conversation that is there.
      if (workspace.updates.isUserWritingPrompt()) return view.openEmptyChat()
    }
    const latest = latestConversation()
    if (!latest) return view.openEmptyChat()
    if (latest === loadedConversationId.value || isSomebodyWriting()) return
    await workspace.conversations.loadConversation(latest)
  }

  const isSomebodyWriting = () => Boolean(loadedConversationId.value) && workspace.updates.isUserWritingPrompt()

  /** Where the user was. After a reload that may be a conversation of another project, after a project switch never. */
  function lastConversation(saved: string | null, autoSelectLatest: boolean): string | null {
    const open = activeConversationId.value
    if (open && (open === lastBefore || isListed(open))) return open
    return isListed(saved) || (!autoSelectLatest && !loadedConversationId.value) ? saved : null
  }

  /** Whoever has chosen a sub-project wants to work there, though the list has its whole project. */
  function latestConversation(): string | undefined {
    const subproject = workspace.projects.selectedSubproject.value?.id
    const fitting = listed().filter(({ subproject_id }) => !subproject || subproject_id === subproject)
    const ordinary = fitting.filter((one) => !workspace.conversations.isStatelessOrCatalogConv(one))
    const current = workspace.projects.selectedProject.value?.active_conversation_id
    return (ordinary.find(({ id }) => id === current) ?? ordinary[0] ?? fitting[0])?.id
  }

  const pendingSnapshot = () => {
    const { pendingRefreshRestore, readPendingRefreshRestoreSnapshot } = workspace.snapshot
    const snapshot = pendingRefreshRestore.value ?? readPendingRefreshRestoreSnapshot()
    return snapshot?.is_new_chat_draft ? null : snapshot
  }

  const savedConversation = () =>
    pendingSnapshot()?.conv_id ||
    readPlace('tovin_active_conv_id') ||
    shell.call('getLastActiveConvId', [])?.trim() ||
    null

  function restoreOptions(id: string): LoadConversationOptions {
    const snapshot = pendingSnapshot()
    if (snapshot?.conv_id !== id) return {}
    return {
      isRefreshRestore: true,
      refreshScrollState: snapshot.scroll_state,
      refreshVisibleLimit: snapshot.visible_message_limit,
      refreshHadBookmark: snapshot.had_bookmark,
    }
  }

  return selectByItself
}

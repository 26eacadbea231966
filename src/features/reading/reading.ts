import { watch } from 'vue'
import type { Workspace } from '@/workspace'
import { createAligning } from './promptLock/aligning'
import { createAnswerRoom } from './promptLock/answerRoom'
import { createChatView } from './scrolling/chatView'
import type { Reading } from './contract'
import { findMessage } from './prompts/findMessage'
import { createGestures } from './scrolling/gestures'
import { createLeaving } from './position/leaving'
import { createPromptLock } from './promptLock/promptLock'
import { createPromptPlace } from './prompts/promptPlace'
import { createPromptSteps } from './prompts/promptSteps'
import { createReturning } from './position/returning'
import { createRestoring } from './position/restoring'
import { createSavedPositions } from './position/savedPositions'
import { createSaving } from './position/saving'
import { createScrolling } from './scrolling/scrolling'
import { createSmoothScroll } from './scrolling/smoothScroll'
import { createTurning } from './position/turning'
import { createWhoScrolls } from './scrolling/whoScrolls'

type Neighbours = Pick<
  Workspace,
  | 'reading'
  | 'access'
  | 'catchingUp'
  | 'composer'
  | 'conversations'
  | 'queue'
  | 'running'
  | 'screens'
  | 'server'
  | 'snapshot'
  | 'transcript'
  | 'turns'
  | 'users'
  | 'voice'
>

export function createTovinReadingModule(workspace: Neighbours): Reading {
  const view = createChatView(() => room.spare())
  const who = createWhoScrolls()
  const turned = { isTurning: false }
  const scrollSmoothly = createSmoothScroll()
  const positions = createSavedPositions(() => workspace.conversations.activeConversationId.value)
  const room = createAnswerRoom(workspace, view)
  const lock = createPromptLock(workspace, positions, room)
  const place = createPromptPlace(workspace, view)
  const base = { view, room, who, turned, scrollSmoothly, positions, lock, place }

  const saving = createSaving(workspace, base)
  const restoring = createRestoring(workspace, base)
  const aligning = createAligning(workspace, { ...base, saving, restoring })
  const turning = createTurning(workspace, { ...base, restoring })
  const gestures = createGestures(workspace, { ...base, restoring, aligning, turning })
  const scrolling = createScrolling(workspace, { ...base, saving, restoring, aligning, turning })
  const returning = createReturning(workspace, { lock, restoring, aligning, scrolling })
  const steps = createPromptSteps(workspace, { ...base, saving })
  const leaving = createLeaving(workspace, saving, aligning)

  return {
    startReading() {
      place.followPrompts()
      room.followConversation()
      lock.followTranscript()
      saving.followEnd()
      turning.followSize()
      leaving.followPage()
      watch(view.chatContainer, (container) => container && view.makeWaitingMove())
    },

    chatContainer: view.chatContainer,
    chatUserScrolledUp: view.chatUserScrolledUp,
    showScrollBottomBtn: view.showScrollBottomBtn,
    sentBelow: view.sentBelow,
    distanceToBottom: view.distanceToBottom,
    isChatNearBottom: view.isChatNearBottom,

    saveSmartScroll: saving.saveSmartScroll,
    getSavedScrollAnchorForActiveConv: (id) => positions.getSavedScrollAnchorForActiveConv(id ?? undefined),
    resolveMessageInLoadedList: (id, textPrefix, sender, index) =>
      findMessage(workspace.conversations.messages.value, { id, textPrefix, sender, index }),
    applySmartScroll: restoring.applySmartScroll,
    lastPositionIn: positions.lastPositionIn,
    ...returning,

    heldAtTop: lock.heldAtTop,
    pauseFollowing: lock.pauseFollowing,
    setBookmark: lock.setBookmark,
    markAwayResponsePromptLock: lock.markAwayResponsePromptLock,
    startAfresh: lock.startAfresh,
    finalizeStreamingTopLockSpacer: lock.finalizeStreamingTopLockSpacer,
    isUserActivelyViewingConv: lock.isUserActivelyViewingConv,
    findFirstOngoingUserPrompt: lock.findFirstOngoingUserPrompt,
    alignPromptToTopAndLock: aligning.alignPromptToTopAndLock,
    getActiveScrollBookmark: lock.getActiveScrollBookmark,
    dismissScrollBookmark(conversationId = null) {
      const id = conversationId ?? workspace.conversations.activeConversationId.value
      if (!id) return
      lock.removeBookmark(id)
      saving.saveSmartScroll(true, true, id)
    },

    ...gestures,
    ...scrolling,
    leastHeightOf: room.leastHeightOf,
    beginReadingHere: who.beginReadingHere,
    showCard: steps.showCard,
    markProgrammaticScroll: who.markProgrammaticScroll,
    markRestoringConversationScroll: who.markRestoringConversationScroll,
    getIsRestoringConversationScroll: who.getIsRestoringConversationScroll,
    getLastLocalUserScrollTime: who.getLastLocalUserScrollTime,

    userPromptsList: place.userPromptsList,
    userPromptCount: place.userPromptCount,
    safePromptNavIndex: place.safePromptNavIndex,
    isCurrentPromptAboveTop: place.isCurrentPromptAboveTop,
    canNavigatePromptPrev: place.canNavigatePromptPrev,
    navigateToPrompt: steps.navigateToPrompt,
    scrollToPromptByIndex: steps.scrollToPromptByIndex,
  }
}

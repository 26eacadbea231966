import type { Workspace } from '@/workspace'
import type { AnswerRoom } from './answerRoom'
import type { ChatView } from '../scrolling/chatView'
import type { Reading } from '../contract'
import { findMessage, prefixOf } from '../prompts/findMessage'
import { createPasses } from '../scrolling/passes'
import type { PromptLock } from './promptLock'
import type { PromptPlace } from '../prompts/promptPlace'
import type { Restoring } from '../position/restoring'
import type { Saving } from '../position/saving'
import {
  ALIGNED_MS,
  LOCKED_PROMPT_GAP_PX,
  OWN_MOVE,
  PASSES,
  RESTORING,
  SPACER_CHANGE_PX,
} from '../scrolling/thresholds'
import type { WhoScrolls } from '../scrolling/whoScrolls'

export type Aligning = ReturnType<typeof createAligning>

type Neighbours = Pick<Workspace, 'conversations' | 'transcript' | 'turns'>

interface Parts {
  view: ChatView
  room: AnswerRoom
  who: WhoScrolls
  lock: PromptLock
  place: Pick<PromptPlace, 'schedulePromptNavUpdateOnScroll'>
  saving: Saving
  restoring: Restoring
}

/** Holds a prompt at the top of the chat, so that its answer is read from the beginning. */
export function createAligning(workspace: Neighbours, { view, room, who, lock, place, saving, restoring }: Parts) {
  const passes = createPasses()
  const openId = () => workspace.conversations.activeConversationId.value

  const alignPromptToTopAndLock: Reading['alignPromptToTopAndLock'] = (
    msgId,
    conversation = null,
    showMarker = false,
    textHint = null,
  ) => {
    const id = conversation || openId()
    if (!id) return
    const known = lock.lockedPrompt(id)
    const wanted = { id: msgId || known.id, text: prefixOf(textHint) ?? known.text }
    const prompt = id === openId() ? promptFor(id, wanted) : null
    const promptId = prompt?.id ?? wanted.id
    const text = prompt ? prefixOf(prompt.text) : wanted.text
    if (!promptId && !text) return

    const alignedAt = Date.now()
    lock.lock(id, { id: promptId, text })
    if (showMarker && promptId) lock.setBookmark(id, promptId, true)
    if (id === openId()) view.whenDrawn(() => bringToTop(id, promptId, alignedAt))
  }

  /** Always a prompt, never an answer: the mark stands above the prompt whose answer was not read. */
  function promptFor(conversationId: string, { id, text }: { id: string | null; text: string | null }) {
    const cards = workspace.conversations.messages.value
    const found = findMessage(cards, { id, textPrefix: text, sender: 'user' })
    const answer = found ? -1 : cards.findIndex((card) => card.id === id)
    return found ?? lock.promptBefore(answer + 1) ?? lock.findFirstOngoingUserPrompt(conversationId)
  }

  function bringToTop(id: string, promptId: string | null, alignedAt: number) {
    const isDue = () =>
      id === openId() &&
      lock.heldAtTop(id).isPaused &&
      who.getLastDirectUserGestureTime() <= alignedAt &&
      !!view.chatContainer.value
    if (promptId) workspace.transcript.revealMessage(promptId)
    restoring.clearApplySmartScrollTimers()
    who.beginReadingHere()
    who.markRestoringConversationScroll(RESTORING.align)
    passes.begin(() => isDue() && performAlign(id, promptId), PASSES.align, {
      after: ALIGNED_MS,
      run() {
        if (isDue() && !readWhole(id)) saving.saveSmartScroll(true, false, id)
      },
    })
  }

  /** What fits the screen is read without a scroll, on all devices. Answers whether that is so. */
  function readWhole(id: string): boolean {
    const isRead = view.isChatNearBottom() && !workspace.turns.isGenerating.value && lock.isUserActivelyViewingConv(id)
    if (!isRead) return false
    lock.releaseTopPromptLockOnUserScroll(id)
    saving.saveSmartScroll(true, true, id)
    return true
  }

  function performAlign(id: string, promptId: string | null) {
    const prompt = lock.resolveLockedPromptMsg(id)
    if (prompt) lock.followNewId(id, prompt.id)
    const card = view.cardOf(prompt?.id ?? lock.lockedPrompt(id).id ?? promptId)
    if (!card) return
    who.markProgrammaticScroll(OWN_MOVE.align)
    const top = Math.max(0, Math.round(view.measures().scrollTop + card.top - LOCKED_PROMPT_GAP_PX))
    makeRoom(id, top)
    view.moveTo(top)
    view.chatUserScrolledUp.value = true
    view.showScrollBottomBtn.value = !view.isChatNearBottom()
    place.schedulePromptNavUpdateOnScroll()
  }

  /** Below a short answer that still grows, empty space lets its prompt stand at the top. */
  function makeRoom(id: string, top: number) {
    const present = lock.heldAtTop(id).spacer
    const isDrawn = workspace.turns.isGenerating.value
    const { scrollHeight, clientHeight } = view.measures()
    const needed = isDrawn ? Math.max(0, Math.ceil(top + clientHeight - (scrollHeight - present))) : 0
    if (Math.abs(needed - present) > SPACER_CHANGE_PX) lock.setSpacer(id, needed)
    // A line that tells what the agent does may go again: the prompt would sink with it.
    if (isDrawn) room.absorbSpace(0)
  }

  return { alignPromptToTopAndLock, readWhole, clearAlignPromptTimers: passes.cancel }
}

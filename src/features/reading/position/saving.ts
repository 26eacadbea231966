import { watch } from 'vue'
import { localStore } from '@/platform/storage'
import type { ChatMessage, ScrollState } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { ChatView } from '../scrolling/chatView'
import type { Reading } from '../contract'
import { prefixOf } from '../prompts/findMessage'
import type { PromptLock } from '../promptLock/promptLock'
import type { SavedPositions } from './savedPositions'
import { END, READ_CARD_REACHES_PX, SCROLL_RESTED_MS, SEND_AFTER_MS } from '../scrolling/thresholds'
import type { WhoScrolls } from '../scrolling/whoScrolls'

export type Saving = ReturnType<typeof createSaving>

type Neighbours = Pick<Workspace, 'access' | 'conversations' | 'queue' | 'running' | 'server' | 'transcript' | 'turns'>

interface Parts {
  view: ChatView
  who: WhoScrolls
  positions: SavedPositions
  lock: PromptLock
  turned: { isTurning: boolean }
}

/** Notes where the reader is: on this device at once, and on the server for the other devices. */
export function createSaving(workspace: Neighbours, { view, who, positions, lock, turned }: Parts) {
  /** Names this page where the device has no id yet. */
  const clientSessionId = `sess_${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}_${Date.now().toString(36)}`
  let restTimer: ReturnType<typeof setTimeout> | undefined
  let sendTimer: ReturnType<typeof setTimeout> | undefined

  const cards = () => workspace.conversations.messages.value
  const openId = () => workspace.conversations.activeConversationId.value

  const saveSmartScroll: Reading['saveSmartScroll'] = (immediate = false, clearUnseen = false, conversation = null) => {
    const id = conversation ?? openId()
    const isUnsettled = who.getIsRestoringConversationScroll() && !clearUnseen
    if (!immediate && (document.hidden || turned.isTurning || isUnsettled)) return null
    if (!id || !view.measures().clientHeight || !cards().length) return null

    const isAtEnd = view.isChatNearBottom(END.saved)
    const isLocked = lock.isLocked(id)
    const isOngoing = isWorking(id)
    const previous = positions.getSavedScrollAnchorForActiveConv(id)
    if (clearUnseen && isLocked && isAtEnd && !isOngoing) lock.unlock(id)

    const isSeen = clearUnseen && !isLocked
    const ongoing = isOngoing || isLocked ? ongoingPrompt(id, previous) : { id: null, text: null }
    const state: ScrollState = {
      conv_id: id,
      ...placeInView(),
      is_near_bottom: isAtEnd && !isLocked,
      user_scrolled_up: !isAtEnd && !isLocked,
      had_ongoing_on_close: isOngoing,
      has_unseen_responses: !isSeen && (isLocked || Boolean(previous?.has_unseen_responses)),
      lock_prompt_on_open: !isSeen && (isLocked || Boolean(previous?.lock_prompt_on_open)),
      first_unseen_prompt_text: isSeen ? null : ongoing.text,
      first_ongoing_msg_id: ongoing.id,
      first_ongoing_prompt_text: ongoing.text,
      device_id: workspace.access.deviceId.value || localStore.read('tovin_device_id') || clientSessionId,
      timestamp: Date.now(),
    }
    positions.store(state)
    clearTimeout(sendTimer)
    if (immediate) send(state, isSeen)
    else sendTimer = setTimeout(send, SEND_AFTER_MS, state, isSeen)
    return { ...state }
  }

  /** The line that is being read is another share of a card that has grown: the device may be turned next. */
  function followGrowth() {
    const known = view.measures().clientHeight ? positions.getSavedScrollAnchorForActiveConv() : null
    const now = placeInView()
    // At another card he is by his own hand, which is noted there, or some web view has lost his place.
    if (known && now.last_message_index === known.last_message_index) positions.remember({ ...known, ...now })
  }

  /** More is said at the end: the older half of the cards stays drawn while it is read. */
  const followEnd = () =>
    watch(
      () => [openId(), cards().length] as const,
      ([id, count], [idBefore, before]) => {
        const read = positions.getSavedScrollAnchorForActiveConv()?.last_message_index ?? before
        const limit = workspace.transcript.visibleMessageLimit
        if (id === idBefore && count > before && before - read > limit.value / 2) limit.value += count - before
      },
    )

  function placeInView() {
    const { scrollTop } = view.measures()
    const range = view.range()
    const { message, pixels, ratio } = topMessage()
    return {
      last_message_id: message?.id ?? null,
      last_message_sender: message?.sender ?? null,
      last_message_text_prefix: prefixOf(message?.text, message?.sender),
      last_message_index: message ? cards().indexOf(message) : null,
      msg_offset_ratio: ratio,
      msg_pixel_offset: pixels,
      scroll_ratio: range > 0 ? toThousandth(scrollTop / range) : 1,
      scroll_top: Math.round(scrollTop),
    }
  }

  const cardAtEdge = () =>
    view.firstBelow(
      READ_CARD_REACHES_PX,
      workspace.transcript.visibleMessages.value.filter(({ isQueued }) => !isQueued),
    )

  /** The message at the upper edge, and how far the edge lies inside its card. */
  function topMessage(): { message: ChatMessage | undefined; pixels: number; ratio: number } {
    const card = cardAtEdge()
    view.noteLine(card?.element)
    if (!card || card.top >= view.measures().clientHeight)
      return { message: cards().findLast(({ isQueued }) => !isQueued), pixels: 0, ratio: 0 }
    const ratio = -card.top / Math.max(1, card.height)
    return {
      message: card.message,
      pixels: Math.round(-card.top),
      ratio: toThousandth(Math.min(1, Math.max(-0.2, ratio))),
    }
  }

  const isWorking = (id: string) => workspace.running.runsIn(id) || workspace.queue.messageQueue.value.length > 0

  function ongoingPrompt(id: string, previous: ScrollState | null) {
    const locked = lock.lockedPrompt(id)
    const text = locked.text || previous?.first_ongoing_prompt_text || previous?.first_unseen_prompt_text || null
    const prompt = lock.findFirstOngoingUserPrompt(id)
    return {
      id: prompt?.id ?? locked.id ?? previous?.first_ongoing_msg_id ?? null,
      text: prefixOf(prompt?.text) ?? text,
    }
  }

  /** What is lost on the way is made good by the next save. */
  function send(state: ScrollState, isSeen: boolean) {
    const body = { scroll_state: state, device_id: state.device_id, clear_unseen: isSeen }
    const path = `/api/conversations/${encodeURIComponent(state.conv_id)}/scroll`
    void workspace.server.post(path, body, { keepalive: true })
  }

  /** When the reader's scrolling has come to rest. */
  function scheduleSmartScrollSave(conversationId: string | null) {
    clearTimeout(restTimer)
    restTimer = setTimeout(() => {
      if (!conversationId || conversationId !== openId()) return
      if (!workspace.turns.isGenerating.value) workspace.conversations.markConversationRead(conversationId, false, true)
      saveSmartScroll(false, true, conversationId)
    }, SCROLL_RESTED_MS)
  }

  return { saveSmartScroll, scheduleSmartScrollSave, followGrowth, followEnd, cardAtEdge }
}

const toThousandth = (value: number) => Math.round(value * 1000) / 1000

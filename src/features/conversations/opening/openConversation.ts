import { ref, toRaw } from 'vue'
import { generateUUID } from '@/platform/ids'
import { localStore, tabStore, writePlace } from '@/platform/storage'
import { taskCardOf } from '@/text/prompts/taskCard'
import { isPrompt, removeCards, untitled } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'

const KEPT_IN_MEMORY = 12
/** The title that its owner has given to a new chat: the server hears it with the first prompt. */
const typedTitleKey = 'tovin_composer_title'

/** What stands on the screen when a conversation is open. */
export interface OpenView {
  id: string | null
  title: string
  isClosed: boolean
  pendingClose: boolean
  messages: ChatMessage[]
}

/** A conversation as it was left, so that coming back to it shows it at once. */
export interface KeptConversation extends OpenView {
  id: string
  projectId: string
  subprojectId: string | null
  /** When the server had last changed it, by its own clock. */
  mtime?: number
}

interface Opening extends Partial<OpenView> {
  id: string | null
  /** The cards given are all there are; otherwise the transcript is still to come. */
  isLoaded?: boolean
  isDraft?: boolean
}

export type OpenConversation = ReturnType<typeof createOpenConversation>

/**
 * Which conversation is open, and what is shown of it. `open` is the one way in which another one comes on screen,
 * `apply` the one in which its transcript does.
 */
export function createOpenConversation(
  workspace: Pick<Workspace, 'composer' | 'conversations' | 'queue' | 'running' | 'turns'>,
) {
  const activeConversationId = ref<string | null>(null)
  const loadedConversationId = ref<string | null>(null)
  const typedBefore = tabStore.read(typedTitleKey)
  const activeConversationTitle = ref(typedBefore ?? untitled)
  const activeConversationIsClosed = ref(false)
  const activeConversationPendingClose = ref(false)
  /** The title of a chat that is not listed yet came from the user. */
  const isTitleTyped = ref(typedBefore !== null)
  const isNewChatDraft = ref(localStore.read('tovin_is_new_chat_draft') === '1')
  const hasLoadFailed = ref(false)
  const messages = ref<ChatMessage[]>([])
  /** The newest last. */
  const kept = new Map<string, KeptConversation>()
  /** Conversations that began here, with the ids that the server gave them. */
  const finalIds = new Map<string, string>()
  /** Conversations that the server no longer has. */
  const missing = new Set<string>()

  function setNewChatDraft(isDraft: boolean) {
    isNewChatDraft.value = isDraft
    writePlace('tovin_is_new_chat_draft', isDraft ? '1' : null)
  }

  function open({ id, isLoaded = false, isDraft = false, ...view }: Opening) {
    if (id !== activeConversationId.value) {
      workspace.composer.leaveEdit()
      keepAsLeft()
      markLeftOneRead()
    }
    activeConversationId.value = id
    if (isLoaded || !id) loadedConversationId.value = id
    setNewChatDraft(isDraft)
    hasLoadFailed.value = false
    isTitleTyped.value = false
    tabStore.remove(typedTitleKey)
    show({ title: untitled, isClosed: false, pendingClose: false, messages: [], ...view })
    workspace.queue.openQueue(id)
    workspace.turns.followRegistry()
    rememberActive()
  }

  /** A new chat, of which the server hears with its first prompt. */
  const openEmptyChat = (id = generateUUID()) => open({ id, isLoaded: true, isDraft: true })

  /** Whoever comes back finds what was asked and said since the transcript came, too. */
  function keepAsLeft() {
    const left = kept.get(activeConversationId.value ?? '')
    if (left && left.id === loadedConversationId.value) left.messages = [...toRaw(messages.value)]
  }

  /** Whoever leaves a conversation has seen it, unless its answer is still being written, or came while he was elsewhere. */
  function markLeftOneRead() {
    const left = activeConversationId.value
    const isUnread = (left ?? '') in workspace.conversations.unreadConversations.value
    if (left === loadedConversationId.value && !isUnread && !workspace.running.runsIn(left))
      workspace.conversations.markConversationRead(left, true)
  }

  /** The transcript of the open conversation has arrived. */
  function apply(view: OpenView, place: Pick<KeptConversation, 'projectId' | 'subprojectId' | 'mtime'>) {
    show(view)
    loadedConversationId.value = view.id
    hasLoadFailed.value = false
    if (view.id) keep({ ...view, ...place, id: view.id })
  }

  function show(view: Omit<OpenView, 'id'>) {
    activeConversationTitle.value = view.title
    activeConversationIsClosed.value = view.isClosed
    activeConversationPendingClose.value = view.pendingClose
    messages.value = view.messages
  }

  function keep(conversation: KeptConversation) {
    kept.delete(conversation.id)
    kept.set(conversation.id, { ...conversation, messages: [...conversation.messages] })
    if (kept.size > KEPT_IN_MEMORY) kept.delete(kept.keys().next().value!)
  }

  function recall(id: string): KeptConversation | null {
    const conversation = kept.get(id)
    return conversation ? { ...conversation, messages: [...conversation.messages] } : null
  }

  function rememberActive(id = activeConversationId.value) {
    writePlace('tovin_active_conv_id', id)
  }

  function beginConversation(isDraft = false, id: string = generateUUID()) {
    const title = activeConversationTitle.value
    const wasTyped = isTitleTyped.value
    open({ id, isLoaded: true, isDraft, title })
    if (wasTyped) typeTitle(title)
    return id
  }

  function adoptConversationId(id: string) {
    const previous = activeConversationId.value
    if (previous && previous !== id) {
      finalIds.set(previous, id)
      workspace.queue.renameQueue(previous, id)
    }
    workspace.queue.openQueue(id)
    activeConversationId.value = loadedConversationId.value = id
    workspace.turns.followRegistry()
    setNewChatDraft(false)
    rememberActive()
  }

  function resetChatView(nextConversationId: string | null) {
    open({ id: nextConversationId })
    loadedConversationId.value = null
  }

  function addCard(card: ChatMessage, behind?: ChatMessage) {
    const cards = messages.value
    const { isMessageQueued } = workspace.queue
    const isBefore = (one: ChatMessage) => (behind ? one.id === behind.id : card.isQueued || !isMessageQueued(one))
    const place = cards.findLastIndex(isBefore) + 1
    cards.splice(place, 0, isPrompt(card) ? { ...card, ...taskCardOf(card) } : card)
    return cards[place]!
  }

  function typeTitle(title: string) {
    activeConversationTitle.value = title
    isTitleTyped.value = true
    tabStore.write(typedTitleKey, title)
  }

  return {
    /** What the other features see. */
    cells: {
      activeConversationId,
      loadedConversationId,
      activeConversationTitle,
      activeConversationIsClosed,
      activeConversationPendingClose,
      isNewChatDraft,
      messages,
      hasLoadFailed,
      isTitleTyped,
      beginConversation,
      adoptConversationId,
      rememberActive,
      currentIdOf: (id: string) => finalIds.get(id) ?? id,
      resetChatView,
      keptCards: (id: string) => kept.get(id)?.messages ?? [],
      addCard,
      removeCards: (isGone: (card: ChatMessage) => boolean) => removeCards(messages.value, isGone),
      changeCards: <Result>(change: (cards: ChatMessage[]) => Result) => change(messages.value),
      arrangeCards: (cards: ChatMessage[]) => void (messages.value = cards),
    },
    open,
    openEmptyChat,
    apply,
    recall,
    forget: (id: string) => void kept.delete(id),
    missing,
    rememberActive,
    setNewChatDraft,
    typeTitle,
  }
}

import { computed, ref } from 'vue'
import { isAnswer, isSentPrompt, newestStreamingAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import { later } from '@/platform/later'
import type { Drafts } from '../drafts/drafts'
import { createTurnStart } from './beginTurn'
import type { Prompt, PromptOutcome } from '../contract'
import { createJoining } from './joinTurn'
import { type Accepted, createSendingSteps, refused, type Neighbours } from './steps'
import { isWorkedOn, mustWait, quotedTurn, type Traffic } from './traffic'
import { createQueueing } from './waitInQueue'

const SENT_A_MOMENT_AGO_MS = 300

export type Sending = ReturnType<typeof createSending>

/** The one way on which prompts leave, whoever wrote them: at once, behind the running turn, or into it. */
export function createSending(workspace: Neighbours, drafts: Drafts) {
  const goals = later(async () => (await import('../drafts/goal')).sendToGoal)
  const route = createSendingSteps(workspace, drafts)
  const begin = createTurnStart(workspace, route)
  const wait = createQueueing(workspace, route)
  const join = createJoining(workspace, route, wait)
  const posting = later(async () => (await import('./postPrompt')).createPosting(workspace))
  /** The conversations of the prompts that are on their way. */
  const targets = ref<(string | null)[]>([])
  const isSending = computed(() => targets.value.length > 0)
  /** Files may take minutes: meanwhile one writes elsewhere. */
  const isSendingHere = computed(() => {
    const here = workspace.composer.getTargetConvIdForCurrentScreen()
    return targets.value.some((target) => (target && workspace.conversations.currentIdOf(target)) === here)
  })

  async function whileSending(target: string | null, send: () => Promise<PromptOutcome>): Promise<PromptOutcome> {
    targets.value.push(target)
    try {
      return await send()
    } finally {
      setTimeout(() => targets.value.splice(targets.value.indexOf(target), 1), SENT_A_MOMENT_AGO_MS)
    }
  }

  async function sendPrompt(prompt: Prompt): Promise<PromptOutcome> {
    if (prompt.goal) return sendToGoal({ ...prompt, goal: prompt.goal })
    if (prompt.awaitsReceipt) return (await posting())(prompt)
    const accepted = accept(prompt)
    if (!accepted) return refused(null, '')
    const { conversationId, reply } = accepted
    const traffic = trafficAt(conversationId)
    if (prompt.how === 'queue') return wait(accepted)
    const quoted = quotedTurn(reply, conversationId, traffic, workspace.conversations.messages.value)
    if (quoted && quoted !== conversationId) return join(accepted, quoted)
    if (prompt.how === 'append') return isWorkedOn(traffic) ? join(accepted) : answerLastCard(accepted)
    const { queueExecutionMode } = workspace.queue
    if (!mustWait(traffic, queueExecutionMode.value, prompt.ignoresOtherConversations))
      return whileSending(conversationId, () => begin(accepted))
    return quoted ? join(accepted) : wait(accepted)
  }

  /** It is safe on the device before anything is waited for, be it the code that goes on with it. */
  async function sendToGoal(prompt: Prompt & Required<Pick<Prompt, 'goal'>>) {
    const { text, attachments = [], replyTo = null, taskCard, ignoresOtherConversations, how } = prompt
    const known = drafts.find(prompt.id) ?? { ...drafts.begin(), ...(prompt.id && { id: prompt.id }) }
    const goal = { ...prompt.goal, rest: { taskCard, ignoresOtherConversations, how } }
    const { id } = drafts.save({ ...known, isFound: false, text, attachments, reply: replyTo, goal })
    return (await goals())(workspace, drafts, { ...prompt, id }, Boolean(known.goal))
  }

  function accept(prompt: Prompt): Accepted | null {
    const text = prompt.text.trim()
    const files = prompt.attachments ?? []
    if (!text && !files.length) return null
    const { conversations, notices, projects } = workspace
    notices.unlockNotificationAudio()
    const named = prompt.conversationId?.trim()
    if (named && !route.isOnScreen(named) && !prompt.isInBackground) conversations.showConversation(named, prompt.title)
    const conversationId =
      named || conversations.activeConversationId.value || conversations.beginConversation(files.length > 0)
    return {
      prompt,
      text,
      files,
      reply: prompt.replyTo ? { ...prompt.replyTo, target_conv_id: conversationId } : null,
      conversationId,
      ...projects.placeOf(prompt),
    }
  }

  function trafficAt(conversationId: string): Traffic {
    const { conversations, queue, running } = workspace
    const registry = running.runningConversations.value
    const cards = route.isOnScreen(conversationId) ? conversations.messages.value : []
    const isShown = route.isOnScreen(conversationId)
    return {
      running: registry[conversationId],
      isAnswering: running.runsIn(conversationId) && Boolean(newestStreamingAnswer(cards, conversationId)),
      hasQueue: isShown && (queue.messageQueue.value.length > 0 || cards.some(queue.isMessageQueued)),
      isAnythingUnderWay: Object.keys(registry).length > 0,
    }
  }

  /** The turn that the prompt was to join is over: it becomes an answer to what that turn brought. */
  function answerLastCard({ prompt, conversationId }: Accepted): Promise<PromptOutcome> {
    const cards = route.isOnScreen(conversationId) ? workspace.conversations.messages.value : []
    const last = cards.findLast(hasAnswered) ?? cards.findLast(isSentPrompt)
    const replyTo = prompt.replyTo ?? (last ? workspace.replies.referenceTo(last) : null)
    return sendPrompt({ ...prompt, conversationId, replyTo, how: 'send' })
  }

  return {
    offered: { sendPrompt, isSending, isSendingHere },
    sendPrompt,
    trafficAt,
    isLost: route.isLost,
  }
}

const hasAnswered = (card: ChatMessage) =>
  isAnswer(card) && !card.isStreaming && Boolean(card.text.trim() || card.toolCalls?.length)

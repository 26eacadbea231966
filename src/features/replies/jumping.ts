import { nextTick } from 'vue'
import { conversationOf, findQuoted } from '@/text/prompts/findQuoted'
import type { ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { Replies } from './contract'

const SEARCH_AGAIN_MS = 150
const LOOK_AGAIN_MS = 100
const LOOKS = 5

type Neighbours = Pick<
  Workspace,
  'composer' | 'conversations' | 'projects' | 'reading' | 'screens' | 'toast' | 'transcript'
>

interface Goal {
  id: string | undefined
  quote: ReplyTo | null
}

const pause = (durationMs: number) => new Promise((resolve) => setTimeout(resolve, durationMs))

/** The way to a message, if need be into another conversation or project. */
export function createJumping(workspace: Neighbours): Pick<Replies, 'jumpToMessage'> {
  const openId = () => workspace.conversations.activeConversationId.value

  async function jumpToMessage(target: string | ReplyTo | null) {
    if (!target) return
    const goal = typeof target === 'string' ? { id: target, quote: null } : { id: target.id, quote: target }
    const conversation = goal.quote && conversationOf(goal.quote)
    if (!goal.id && !conversation) return
    workspace.composer.blurChatInput()

    if (conversation && conversation !== openId()) {
      if (await open(conversation)) {
        if (!(await search(goal, SEARCH_AGAIN_MS))) nameProject(goal.quote)
        return
      }
      // Meanwhile the user has gone elsewhere.
      if (conversation !== openId()) return
    }
    if (workspace.screens.activeMainScreen.value !== 'chat') {
      workspace.screens.switchMainScreen('chat')
      await nextTick()
    }
    if (show(goal)) return
    // The transcript on screen may be older than the quote.
    if (conversation && (await open(conversation)) && (await search(goal))) return
    nameProject(goal.quote)
  }

  const open = (id: string) =>
    workspace.conversations.loadConversation(id, { userTriggered: true, skipScroll: true, preserveReplyDraft: true })

  async function search(goal: Goal, againAfter?: number): Promise<boolean> {
    await nextTick()
    if (show(goal)) return true
    if (againAfter === undefined) return false
    await pause(againAfter)
    return show(goal)
  }

  /** Answers whether the message is in the open conversation. Its card may still have to be drawn. */
  function show({ id, quote }: Goal): boolean {
    const card = findQuoted(workspace.conversations.messages.value, id, quote)
    if (!card) return id !== undefined && workspace.reading.showCard(id)
    workspace.transcript.revealMessage(card.id)
    void showWhenDrawn(card.id)
    return true
  }

  async function showWhenDrawn(id: string) {
    await nextTick()
    for (let look = 1; !workspace.reading.showCard(id) && look < LOOKS; look++) await pause(LOOK_AGAIN_MS)
  }

  function nameProject(quote: ReplyTo | null) {
    const { origin_project_id, origin_project_name } = quote ?? {}
    if (!origin_project_name || origin_project_id === workspace.projects.selectedProject.value?.id) return
    workspace.toast.showGuideToast(
      `Bu alıntı '${origin_project_name}' projesine aittir.`,
      'Farklı Projeden Alıntı',
      'ℹ️',
    )
  }

  return { jumpToMessage }
}

import { sanitizeUserPromptText } from '@/text/prompts/envelope'
import type { ProjectReference, TurnReference } from '@/wire/events'
import type { Workspace } from '@/workspace'
import type { EventContext, EventHandlers } from './dispatch'
import type { CommonSteps } from './commonSteps'

type Neighbours = Pick<Workspace, 'conversations' | 'notices' | 'toast' | 'turns'>

/** These tell of a state, not of something that was done. */
const stateReports = ['aşırı yüklü', 'tespit edildi', 'tavsiye edilir']
const tellsOfState = (action: string) => stateReports.some((words) => action.toLowerCase().includes(words))

/** What agents ask and decide, and what they report about themselves. */
export function agentEvents(workspace: Neighbours, common: CommonSteps): EventHandlers {
  const contextOf = (event: TurnReference & ProjectReference, { concernsOpenView }: EventContext) =>
    common.noticeContext(event, !event.conversation_id || concernsOpenView())

  const ask: EventHandlers['agent_question'] & EventHandlers['ask_question'] = (event, context) => {
    const text =
      event.question ||
      event.text ||
      sanitizeUserPromptText(event.prompt) ||
      'Ajan sizden bir yanıt veya karar bekliyor.'
    workspace.notices.notifyAgentQuestion(text, contextOf(event, context))
  }
  const decide: EventHandlers['agent_decision'] & EventHandlers['decision'] = (event, context) => {
    const text = event.decision || event.text || event.title || 'Ajan tarafından kritik bir karar alındı.'
    workspace.notices.notifyAgentDecision(text, contextOf(event, context))
  }

  return {
    agent_question: ask,
    ask_question: ask,
    agent_decision: decide,
    decision: decide,

    context_heavy_warning({ conversation_id: id, tokens, message, health }) {
      if (id && !workspace.conversations.isStatelessOrCatalogConv(id))
        workspace.turns.contextHeavyWarningByConv[id] = { tokens, message, health }
    },

    performance_maintenance_completed({ result }) {
      const actions = Array.isArray(result?.actions_taken) ? result.actions_taken : []
      const done = actions.filter((action) => action && !tellsOfState(action))
      if (done.length) workspace.toast.showGuideToast(done.join(' • '), '⚡ Otomatik Performans İyileştirildi')
    },
  }
}

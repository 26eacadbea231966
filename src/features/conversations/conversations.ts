import { ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Conversations, WithoutContext } from './contract'
import { createCrmAccordion } from './list/crmAccordion'
import { createGroups } from './list/groups'
import { createLifecycle } from './lifecycle/lifecycle'
import { createConversationList } from './list/list'
import { createLoading } from './opening/loading'
import { createOpenConversation } from './opening/openConversation'
import { createProposedTitles } from './lifecycle/proposedTitles'
import { createReadState } from './readState'
import { createSelection, isAtRest, mayOpenByItself } from './opening/selection'
import { mayTakeAlong } from './opening/takenAlong'
import { createTopics } from './topics/topics'
import { mediaCatalogOf, runsWithoutContext } from './topics/withoutContext'

/** A conversation that opens or closes brings all along that is on screen with it: see `opening/loading.ts`. */
type Neighbours = Pick<
  Workspace,
  | 'access'
  | 'catchingUp'
  | 'composer'
  | 'conversations'
  | 'crm'
  | 'delivery'
  | 'factory'
  | 'insideOf'
  | 'notices'
  | 'projects'
  | 'questions'
  | 'queue'
  | 'reading'
  | 'running'
  | 'screens'
  | 'server'
  | 'snapshot'
  | 'toast'
  | 'transcript'
  | 'turns'
  | 'updates'
  | 'users'
  | 'voice'
>

export function createTovinConversationsModule(workspace: Neighbours): Conversations {
  const view = createOpenConversation(workspace)
  const { reconcile, ...readState } = createReadState(workspace, view)
  const { announceNextPart, ...topics } = createTopics(workspace, view)
  const merging = later(async () => workspace.insideOf((await import('./merging/merging')).createMerging))
  const changes = later(async () => {
    const { createChangedElsewhere } = await import('./list/changedElsewhere')
    return createChangedElsewhere(workspace, view)
  })
  const elsewhere = offer(changes, 'followList', 'leaveRemoved', 'leaveForbidden', 'returnToQuote', 'followMerged')
  const resuming = later(() => import('./resuming'))
  const isMergeMode = ref(false)
  return {
    ...view.cells,
    ...createConversationList(workspace, view, reconcile, createSelection(workspace, view), elsewhere),
    ...createLoading(workspace, view, { announceNextPart, ...elsewhere }),
    ...createLifecycle(workspace, view),
    ...readState,
    ...createGroups(workspace),
    ...createCrmAccordion(workspace),
    ...topics,
    isMergeMode,
    ...offer(merging, 'cancelMergeMode'),
    ...withoutContext(workspace),
    ...createProposedTitles(),
    mayOpenByItself: () => mayOpenByItself(workspace),
    isAtRest: (id) => isAtRest(workspace, id),
    mayTakeAlong: (gone) => mayTakeAlong(workspace, gone),
    resumeActiveConversation: async (...how) => (await resuming()).resumeTurn(workspace, ...how),
  }
}

function withoutContext(workspace: Pick<Workspace, 'server' | 'conversations' | 'projects'>): WithoutContext {
  const listed = () => workspace.conversations.conversations.value

  function recordOf(id: string) {
    const { activeConversationId, activeConversationTitle } = workspace.conversations
    const title = id === activeConversationId.value ? activeConversationTitle.value : ''
    return listed().find((one) => one.id === id) ?? { id, title }
  }

  return {
    isStatelessOrCatalogConv: (conversationOrId) =>
      Boolean(conversationOrId) &&
      runsWithoutContext(typeof conversationOrId === 'string' ? recordOf(conversationOrId) : conversationOrId!),
    resolveTargetMediaConversation(forceTovin = false) {
      const { selectedProject, selectedSubproject } = workspace.projects
      const isRootProject = (selectedProject.value?.id ?? 'tovin') === 'tovin' && !selectedSubproject.value
      return forceTovin || isRootProject ? mediaCatalogOf(listed()) : null
    },
    async fetchTargetMediaConversation() {
      const { ok, status, body } = await workspace.server.get<{ conversations?: Conversation[] }>(
        '/api/conversations?project_id=tovin',
      )
      if (!status) console.warn('Tovin medya sohbeti sunucudan sorgulanamadı:', 'yanıt gelmedi')
      return ok && Array.isArray(body?.conversations) ? mediaCatalogOf(body.conversations) : null
    },
  }
}

import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import { createArrivals } from './arrivals'
import type { Shares } from './contract'

type Neighbours = Pick<
  Workspace,
  | 'access'
  | 'attachments'
  | 'composer'
  | 'conversations'
  | 'lab'
  | 'projects'
  | 'screens'
  | 'server'
  | 'shares'
  | 'toast'
>

export function createTovinSharesModule(workspace: Neighbours): Shares {
  const arrivals = createArrivals(workspace)
  const intake = later(async () => (await import('./inside')).createIntake(workspace, arrivals))
  const { processIncomingShareEvents, ...offered } = offer(
    intake,
    'processIncomingShareEvents',
    'consumeWebShareBatchIfPresent',
    'ensureMostRecentOpenConversationForShare',
    'appendSharedTextToDraft',
    'followMediaLink',
    'transferPromptToTovinProject',
  )
  return {
    startShares: () => void (window.onNativeShareEventsAvailable = () => void processIncomingShareEvents()),
    holdsPromptBack: arrivals.holdsPromptBack,
    processIncomingShareEvents,
    ...offered,
  }
}

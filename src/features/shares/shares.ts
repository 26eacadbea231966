import { later, offer } from '@/platform/later'
import { createArrivals } from './arrivals'
import type { Shares } from './contract'
import type { Neighbours } from './inside'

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

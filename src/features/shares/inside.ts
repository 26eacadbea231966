import type { Workspace } from '@/workspace'
import type { Arrivals } from './arrivals'
import { createDraftText } from './draftText'
import { createBrowserShares } from './fromBrowser'
import { createShellShares } from './fromShell'
import { createRootProject } from './rootProject'
import { createShareTarget } from './target'

export type Neighbours = Pick<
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

export function createIntake(workspace: Neighbours, arrivals: Arrivals) {
  const draftText = createDraftText(workspace)
  return {
    ...draftText,
    ...createRootProject(workspace),
    processIncomingShareEvents: createShellShares(workspace, arrivals, draftText),
    consumeWebShareBatchIfPresent: createBrowserShares(workspace, draftText),
    ensureMostRecentOpenConversationForShare: createShareTarget(workspace),
  }
}

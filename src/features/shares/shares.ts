import { later } from '@/platform/later'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import { batchKey, createArrivals } from './arrivals'
import type { Shares } from './contract'
import { createDraftText } from './draftText'
import { createRootProject } from './rootProject'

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
  const fromShell = later(async () => (await import('./fromShell')).createShellShares(workspace, arrivals))
  const fromBrowser = later(async () => (await import('./fromBrowser')).createBrowserShares(workspace))
  const chooseTarget = later(async () => (await import('./target')).createShareTarget(workspace))

  async function processIncomingShareEvents() {
    workspace.shares.cleanWhatsAppBoilerplateFromDraftIfPresent()
    if (shell.offers('popPendingShareEventsJson')) await (await fromShell())()
  }

  async function consumeWebShareBatchIfPresent() {
    if (new URLSearchParams(location.search).has(batchKey)) await (await fromBrowser())()
  }

  return {
    startShares: () => void (window.onNativeShareEventsAvailable = () => void processIncomingShareEvents()),
    processIncomingShareEvents,
    consumeWebShareBatchIfPresent,
    ensureMostRecentOpenConversationForShare: async (text) => (await chooseTarget())(text),
    holdsPromptBack: arrivals.holdsPromptBack,
    ...createDraftText(workspace),
    ...createRootProject(workspace),
  }
}

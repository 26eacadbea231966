import type { Workspace } from '@/workspace'
import type { Shares } from './contract'
import { createDraftText } from './draftText'
import { createBrowserShares } from './fromBrowser'
import { createShellShares } from './fromShell'
import { createRootProject } from './rootProject'
import { createShareTarget } from './target'

type Room = Pick<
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

export const createTovinSharesModule = (workspace: Room): Shares => ({
  ...createShellShares(workspace),
  ...createBrowserShares(workspace),
  ...createShareTarget(workspace),
  ...createDraftText(workspace),
  ...createRootProject(workspace),
})

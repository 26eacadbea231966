import type { FileBridgeStatus } from './contract'

/** What the shell says may lack anything. */
export const readStatus = (status: Record<string, unknown>): FileBridgeStatus => ({
  supported: Boolean(status.supported),
  allFilesGranted: Boolean(status.allFilesGranted),
  safFolders: Array.isArray(status.safFolders) ? status.safFolders : [],
  safFolderCount: Number(status.safFolderCount) || 0,
  hasAnyAccess: Boolean(status.hasAnyAccess),
  lastSyncMs: Number(status.lastSyncMs) || 0,
  lastJobId: String(status.lastJobId ?? ''),
  lastJobStatus: String(status.lastJobStatus ?? ''),
  lastJobMatches: Number(status.lastJobMatches) || 0,
})

import type { Workspace } from '@/workspace'

/** Whom turns meet from their prompt to their end. What the server tells others goes to them: see `main/chatEvents`. */
export type Neighbours = Pick<
  Workspace,
  | 'attachments'
  | 'catchingUp'
  | 'composer'
  | 'connections'
  | 'conversations'
  | 'delivery'
  | 'directives'
  | 'notices'
  | 'projects'
  | 'queue'
  | 'reading'
  | 'running'
  | 'server'
  | 'toast'
  | 'transcript'
  | 'turns'
  | 'updates'
  | 'voice'
>

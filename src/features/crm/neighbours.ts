import type { Workspace } from '@/workspace'

type PartOf<Name extends keyof Workspace, Members extends keyof Workspace[Name]> = {
  [_ in Name]: Pick<Workspace[Name], Members>
}

/** What a prompt from the CRM or the tasks screen needs on its way into its conversation. */
export type Neighbours = Pick<Workspace, 'server' | 'toast'> &
  PartOf<'screens', 'activeMainScreen' | 'switchMainScreen'> &
  PartOf<'projects', 'projectsList' | 'selectedProject' | 'selectProject'> &
  PartOf<
    'conversations',
    | 'conversations'
    | 'updateConversation'
    | 'showConversation'
    | 'adoptConversationId'
    | 'loadConversation'
    | 'mayTakeAlong'
  > &
  PartOf<'composer', 'sendPrompt' | 'returnToWriter'> &
  PartOf<'voice', 'startVoiceRecording'>

import type { Workspace } from '@/workspace'

type Room<Name extends keyof Workspace, Members extends keyof Workspace[Name]> = {
  [_ in Name]: Pick<Workspace[Name], Members>
}

/** What a prompt from the CRM or the tasks screen needs on its way into its conversation. */
export type Rooms = Pick<Workspace, 'server' | 'toast'> &
  Room<'screens', 'activeMainScreen' | 'switchMainScreen'> &
  Room<'projects', 'projectsList' | 'selectedProject' | 'selectProject'> &
  Room<'conversations', 'conversations' | 'showConversation' | 'loadConversation'> &
  Room<'composer', 'sendPrompt' | 'takeBack'> &
  Room<'voice', 'startVoiceRecording'>

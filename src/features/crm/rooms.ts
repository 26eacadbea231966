import type { Ref } from 'vue'
import type { Attachment } from '@/wire/attachments'
import type { Conversation } from '@/wire/conversations'
import type { Project } from '@/wire/projects'
import type { Workspace } from '@/workspace'

/** What a prompt from the CRM or the tasks screen needs on its way into its conversation. */
export interface Rooms extends Pick<Workspace, 'server' | 'toast'> {
  screens: { activeMainScreen: Ref<string>; switchMainScreen(id: string): void }
  projects: {
    projectsList: Ref<Project[]>
    selectedProject: Ref<Project | null>
    selectProject(project: Project, subproject: null, skipAutoLoad: boolean, conversationId: string): Promise<unknown>
  }
  conversations: {
    conversations: Ref<Conversation[]>
    showConversation(id: string): void
    loadConversation(id: string, options?: { initialLoad: boolean }): Promise<unknown>
  }
  composer: { sendPrompt(prompt: { text: string; attachments: Attachment[]; conversationId: string }): unknown }
  voice: { startVoiceRecording(isRefineMode: boolean): unknown }
}

/** The same, while some of these rooms are still being furnished. */
export type RoomsSoFar = Pick<Workspace, 'server' | 'toast'> & { [Room in keyof Rooms]?: object & Partial<Rooms[Room]> }

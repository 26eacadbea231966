import type { Workspace } from '@/workspace'

/** Takes away whatever would hide the conversation that has just come on screen. */
export function bringChatForward({ conversations, factory }: Pick<Workspace, 'conversations' | 'factory'>) {
  conversations.isMobileSidebarOpen.value = false
  factory.stepAside()
}

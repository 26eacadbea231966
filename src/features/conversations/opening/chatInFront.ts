import type { Workspace } from '@/workspace'

/** Takes away whatever would hide the conversation that has just come on screen. */
export function bringChatForward({
  screens,
  conversations,
  factory,
}: Pick<Workspace, 'screens' | 'conversations' | 'factory'>) {
  screens.activeTab.value = 'chat'
  conversations.isMobileSidebarOpen.value = false
  factory.stepAside()
}

/** The page that shows this one in a frame, if there is one. Only a page of the same origin hears it. */
export const isFramed = () => window.parent !== window

export interface OpenTaskConversation {
  type: 'OPEN_TASK_CONVERSATION'
  projectId: string
  projectName: string
  taskTitle: string
  agentName: string
  prompt: string
  isApproval: false
}

export function tellHost(message: OpenTaskConversation | { type: 'CLOSE_FACTORY_MODAL' }) {
  if (isFramed()) window.parent.postMessage(message, location.origin)
}

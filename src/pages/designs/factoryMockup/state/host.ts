import { isFramed } from '../../shared/host'

export interface OpenTaskConversation {
  type: 'OPEN_TASK_CONVERSATION'
  projectId: string
  projectName: string
  taskTitle: string
  agentId: string
  agentName: string
  prompt: string
  isApproval: false
}

/** Tells the page that shows this one in a frame. Only one of the same origin hears it. */
export function tellHost(message: OpenTaskConversation | { type: 'CLOSE_FACTORY_MODAL' }) {
  if (isFramed()) window.parent.postMessage(message, location.origin)
}

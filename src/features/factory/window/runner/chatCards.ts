import { ref } from 'vue'
import type { ApprovalGate } from '@/wire/factory'

/** A task that was handed to the chat, in its two layers. */
export interface FactoryChatCard {
  id: string
  taskCode: string
  taskTitle: string
  agentName: string
  fileOutput: string
  approvalRequired: boolean
  approvalGate: ApprovalGate | null
  systemDirective: string
  userText: string
  mergedPayload: string
  time: string
}

/** They outlive the window, which each sending closes. The newest comes first. */
export const createChatCards = () => ref<FactoryChatCard[]>([])

const clock = new Intl.DateTimeFormat('tr-TR', { hour: '2-digit', minute: '2-digit', hour12: false })
export const timeOfDay = () => clock.format(new Date())

import { nextStamp } from '@/platform/ids'
import type { ApprovalGate, FactoryTask } from '@/wire/factory'
import { timeOfDay } from '../clock'
import { type FactoryLine, fileOf, getAgent } from './line'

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

export const chatCardOf = (
  line: FactoryLine,
  task: FactoryTask,
  words: Pick<FactoryChatCard, 'systemDirective' | 'userText' | 'mergedPayload'>,
): FactoryChatCard => ({
  id: `chat-${nextStamp()}`,
  taskCode: task.code,
  taskTitle: task.title,
  agentName: getAgent(line, task.assignedAgentId).name,
  fileOutput: fileOf(task) ?? 'İçsel İcra',
  approvalRequired: Boolean(task.approvalGate),
  approvalGate: task.approvalGate ? { ...task.approvalGate } : null,
  ...words,
  time: timeOfDay(),
})

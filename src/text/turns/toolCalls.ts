import type { ChatMessage } from '@/wire/conversations'
import type { ToolCall } from '@/wire/tasks'

export const isRunningTool = ({ state }: ToolCall) => state === 'running' || state === 'ACTIVE'

/** The turn is over, or has taken up another prompt: nothing that it began still runs. */
export function endTools({ toolCalls }: ChatMessage, state: 'DONE' | 'CANCELLED') {
  for (const call of toolCalls ?? []) if (isRunningTool(call)) call.state = state
}

import type { Conversation } from '@/wire/conversations'
import type { RunningConversation } from './contract'

/** How a running turn stands in the conversation list. */
export const listedAs = (entry: RunningConversation): Partial<Conversation> => ({
  is_running: true,
  tunnel_state: entry.tunnelState ?? 'processing',
  queue_position: entry.queuePosition ?? 0,
  queue_total: entry.queueTotal ?? 0,
  locked_file: entry.lockedFile ?? null,
  ...(entry.queuedPromptsCount !== undefined && { queued_prompts_count: entry.queuedPromptsCount }),
})

export const listedIdle = { is_running: false, tunnel_state: 'idle', queue_position: 0, queue_total: 0 } as const

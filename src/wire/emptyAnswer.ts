import { nextStamp } from '@/platform/ids'
import type { ChatMessage } from './conversations'

/** The card that an answer will stream into. */
export const emptyAnswer = (stamp = nextStamp()): ChatMessage => ({
  id: `tovin_${stamp}`,
  sender: 'tovin',
  text: '',
  thought: '',
  showThought: false,
  showTools: false,
  toolCalls: [],
  duration: 0,
  isStreaming: true,
  created_at: new Date(stamp).toISOString(),
})

import type { FactoryChatCard } from '@/text/factory/chatCard'

/** A task that was handed to the chat, with the project in whose line it stands. */
export interface SentTask extends FactoryChatCard {
  project: { id: string; name: string; icon: string }
}

import type { Ref } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { PromptDirective } from '@/wire/prompts'

/** What the server was told beside a prompt's own words, behind a small toggle on its card. */
export interface Directives {
  /** Merges a list of the server's into the card of the open conversation that it belongs to. */
  attachPromptDirectivesToUserMsg(
    conversationId: string | null | undefined,
    directives: PromptDirective[] | null | undefined,
    promptText?: string | null,
    queueItemId?: string | null,
  ): void
}

/** For the cards. */
export interface CardDirectives extends Directives {
  getPromptDirectives(message: ChatMessage): PromptDirective[]
  /** By message id: whether the panel is open. */
  expandedPromptDirectives: Ref<Record<string, boolean>>
  isPromptDirectivesExpanded(message: ChatMessage): boolean
  togglePromptDirectives(message: ChatMessage): void
}

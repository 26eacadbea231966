import type { ShallowRef } from 'vue'
import type { ServerTask } from '@/wire/tasks'

/** Asks for the state of the open turn while the socket is silent, and keeps the Android shell informed. */
export interface CatchingUp {
  /** The turns that had ended last when the server was asked, in whichever conversation. */
  lastEnded: Readonly<ShallowRef<ServerTask[]>>
  /**
   * Asks over HTTP unless the socket is healthy; `forceHttp` asks in any case. Resolves to false when the server was
   * asked and gave no answer. With the time since when no events have come, the open conversation is read anew if
   * something was asked or answered there meanwhile: another device may have done it.
   */
  checkActiveChatStatus(forceHttp?: boolean, silentSince?: number): Promise<boolean>
  /**
   * The server names a turn no longer that is known here: nobody has heard its end. What it said since is read, if its
   * answer is on show.
   */
  endUnheard(conversationId: string): void
  /** An answer of the open conversation has ended unheard: its last words stand in the transcript. */
  readRest(): void
  /** Tells the shell which turn to watch in the background. Without an answer it is found out here. */
  syncNativeBackgroundState(isExpectingAnswer?: boolean | null): void
}

import type { Ref } from 'vue'
import type { FailureWords } from '@/platform/requests/failures'
import type { Reply } from '@/platform/server'

export interface ToastLead {
  label: string
  go(): void
}

/** The page's one short notice, through which every feature tells what became of something. */
export interface Toast {
  /** The message on show; empty while there is none. */
  updateGuideToast: Ref<string>
  guideToastTitle: Ref<string>
  guideToastIcon: Ref<string>
  /** Leads to what the message is about. */
  guideToastLead: Ref<ToastLead | undefined>
  /** Shows a message for 6 seconds in place of the one before. Without a title, the words choose title and icon. */
  showGuideToast(message: string, title?: string, icon?: string, lead?: ToastLead): void
  closeGuideToast(): void
  /**
   * Tells what became of an order, and answers whether it was done. Where the screen shows by itself that it was,
   * `done` stays empty. Lines and questions get the same words from `orderFailureText`.
   */
  tellOutcome(reply: Pick<Reply, 'ok' | 'status' | 'detail'>, done: string, failed: FailureWords): boolean
}

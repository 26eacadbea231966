import type { Ref } from 'vue'

/** The page's one short notice, through which every feature tells what became of something. */
export interface Toast {
  /** The message on show; empty while there is none. */
  updateGuideToast: Ref<string>
  guideToastTitle: Ref<string>
  guideToastIcon: Ref<string>
  /** Shows a message for 6 seconds in place of the one before. Without a title, the words choose title and icon. */
  showGuideToast(message: string, title?: string, icon?: string): void
  closeGuideToast(): void
}

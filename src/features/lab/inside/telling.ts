import type { Toast } from '@/features/toast/contract'

const labTitle = 'Repo Laboratuvarı'

/** How a part of the lab tells what it did, and what did not work. */
export const createTelling = ({ showGuideToast }: Toast, title = labTitle) => ({
  say: (words: string) => showGuideToast(words, title),
  warn: (words: string) => showGuideToast(words, title, '⚠️'),
})

import { copyTextWithFallback } from '@/platform/clipboard'
import type { Workspace } from '@/workspace'

const CONFIRMED_FOR_MS = 1800

/** What the buttons over a block of code do. */
export async function useCodeButton(button: HTMLElement, { toast }: Pick<Workspace, 'toast'>) {
  const code = codeFrameOf(button)
  if (!code) return
  if (button.dataset.preAction === 'toggle-wrap') {
    const isWrapped = code.classList.toggle('pre-wrapped')
    button.textContent = isWrapped ? '⇄ Yatay Kaydır' : '↩ Alta Kaydır'
  }
  if (button.dataset.preAction !== 'copy') return
  if (await copyTextWithFallback(codeTextOf(button))) {
    confirmCopy(button)
    toast.showGuideToast('Mesaj metni temiz olarak panoya kopyalandı.', 'Kopyalandı', '📋')
  } else toast.showGuideToast('Metin panoya kopyalanamadı.', 'Kopyalanamadı', '⚠️')
}

const blockOf = (button: HTMLElement) => button.closest('.tovin-pre-wrapper')
const codeFrameOf = (button: HTMLElement) =>
  blockOf(button)?.querySelector('pre') ?? blockOf(button)?.querySelector('.tovin-copy-target')

/** Without empty lines around it. The first line keeps its indentation, on which the sense of code may depend. */
export const codeTextOf = (button: HTMLElement): string =>
  (codeFrameOf(button)?.textContent ?? '').replace(/^\s*\n/, '').trimEnd()

function confirmCopy(button: HTMLElement) {
  const buttons = blockOf(button)!.querySelectorAll<HTMLElement>('[data-pre-action=copy]')
  for (const one of buttons) {
    one.textContent = '✓ Kopyalandı'
    one.classList.add('is-done')
  }
  setTimeout(() => {
    for (const one of buttons) {
      one.textContent = '📋 Kopyala'
      one.classList.remove('is-done')
    }
  }, CONFIRMED_FOR_MS)
}

/*
 * Draws the states of a hold button straight into its DOM, where label and fill skip a child that
 * is absent. Both rest and fail clear data-sent, which lets the button be held again.
 */
import type { HoldRecipient } from '../contract'

export function label(button: HTMLElement, text: string) {
  const element = button.querySelector('.btn-label')
  if (element) element.textContent = text
}

export function fill(button: HTMLElement, progress: number) {
  const element = button.querySelector<HTMLElement>('.hold-progress-fill')
  if (element) element.style.width = `${progress}%`
}

/**
 * Names the recipient only when one is certain; otherwise it says that the user will be asked.
 */
export const preview = ({ ambiguous, displayName }: HoldRecipient) =>
  !ambiguous && displayName ? ` → ${displayName}` : ' → Alıcı Onayı...'

export function rest(button: HTMLElement) {
  delete button.dataset.sent
  delete button.dataset.state
  fill(button, 0)
  label(button, button.dataset.sendChannel === 'viber' ? 'Basılı Tut & Viber Gönder' : 'Basılı Tut & Gönder')
}

export function fail(button: HTMLElement, text: string) {
  delete button.dataset.sent
  button.dataset.state = 'failed'
  fill(button, 0)
  label(button, text)
}

/*
 * Passes on a recipient that is certain, and otherwise turns one prompt answer into a phone number
 * or a Viber group. A cancelled prompt, or one that throws, becomes an empty text and so null.
 */
import type { HoldRecipient } from '../contract'

/** The recipient as the answer names it without a doubt, else as the user types it; null when there is none. */
export function confirmRecipient(found: HoldRecipient, exampleGroup = ''): HoldRecipient | null {
  if (!found.ambiguous && (found.recipientDigits || found.groupName)) return found
  const example = exampleGroup && ` (ör. ${exampleGroup})`
  const question = found.ambiguous
    ? `Bu mesajda birden fazla alıcı görünüyor (${found.candidatesHint}).\nHedef telefon numarasını veya Viber grup adını girin:`
    : `Alıcı otomatik tespit edilemedi.\nHedef telefon numarası (+3069...) veya Viber grup adı${example} girin:`
  const typed = ask(question)
  const nobody = { ...found, ambiguous: false, displayName: '', recipientDigits: '', groupName: '' }
  const digits = typed.replace(/\D/g, '')
  // "+30 690 000 0001" gives 306900000001; a letter anywhere sends the answer on to be read as a
  // group name.
  if (digits.length >= 10 && /^[\d\s+()-]+$/.test(typed)) return { ...nobody, recipientDigits: digits }
  const groupName = typed.replace(/^group:/i, '').trim()
  // "group:Team A" gives "Team A", while "ab" is too short and gives null.
  return groupName.length >= 3 ? { ...nobody, groupName, isGroup: true, isViber: true } : null
}

function ask(question: string): string {
  try {
    return window.prompt(question)?.trim() ?? ''
  } catch {
    return ''
  }
}

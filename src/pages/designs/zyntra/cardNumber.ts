const LONGEST = 16

/** Digits only, in groups of four. */
export const groupDigits = (text: string) =>
  text
    .replace(/\D/g, '')
    .slice(0, LONGEST)
    .replace(/(\d{4})(?=\d)/g, '$1 ')

/** Where the caret belongs in the grouped text, so that it stays behind the same digit. */
export const caretIn = (text: string, caret: number) => groupDigits(text.slice(0, caret)).length

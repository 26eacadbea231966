/** For comparing what people write: small letters, and one letter for i, ı, İ and I. */
export const folded = (text: string) => text.replace(/[İIı]/g, 'i').toLowerCase()

/** What people look for: it is found where one of the texts holds it, and everywhere while nothing is typed. */
export function searchFor(typed: string) {
  const words = folded(typed.trim())
  return (...texts: (string | null | undefined)[]) => texts.some((text) => folded(text ?? '').includes(words))
}

/** The same for several texts at once, of which some may be missing. */
export const foldedTogether = (texts: readonly (string | null | undefined)[]) =>
  folded(texts.map((text) => text ?? '').join(' '))

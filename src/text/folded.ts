/** For comparing what people write: small letters, and one letter for i, ı, İ and I. */
export const folded = (text: string) => text.replace(/[İIı]/g, 'i').toLowerCase()

/** The same for several texts at once, of which some may be missing. */
export const foldedTogether = (texts: readonly (string | null | undefined)[]) =>
  folded(texts.map((text) => text ?? '').join(' '))

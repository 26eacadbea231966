/** Small letters the Turkish way: "İ" becomes "i" and "I" becomes "ı". */
export const trLower = (text: string): string => text.replaceAll('İ', 'i').replaceAll('I', 'ı').toLowerCase()

/**
 * What was typed with a comma or a point; three digits behind a point are thousands, as in "25.000". A browser's own
 * number field takes that for 25, and drops the comma where the browser speaks another language than the page: 64,90
 * became 6490. A draft of an older page may still hold a number.
 */
export const typedNumber = (typed: string | number): number => {
  const digits = String(typed).replace(/\.(?=\d{3})/g, '')
  return Number(digits.replace(',', '.'))
}

/** Small letters the Turkish way: "İ" becomes "i" and "I" becomes "ı". */
export const trLower = (text: string): string => text.replaceAll('İ', 'i').replaceAll('I', 'ı').toLowerCase()

/**
 * What was typed with a comma or a point. A browser's own number field drops the comma where the browser speaks another
 * language than the page: 64,90 became 6490. A draft of an older page may still hold a number.
 */
export const typedNumber = (typed: string | number): number => Number(String(typed).replace(',', '.'))

/** Small letters the Turkish way: "İ" becomes "i" and "I" becomes "ı". */
export const trLower = (text: string): string => text.replaceAll('İ', 'i').replaceAll('I', 'ı').toLowerCase()

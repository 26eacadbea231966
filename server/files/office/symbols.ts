/** Fonts that draw signs in place of letters, by the places of these signs. */
const fonts: Record<string, Record<number, string>> = {
  wingdings: {
    0x4a: '☺',
    0x6c: '●',
    0x6e: '■',
    0x6f: '☐',
    0x71: '☐',
    0x76: '❖',
    0x78: '☒',
    0xa7: '▪',
    0xa8: '☐',
    0xd8: '➢',
    0xdf: '←',
    0xe0: '→',
    0xe8: '➔',
    0xfb: '✗',
    0xfc: '✓',
    0xfd: '☒',
    0xfe: '☑',
  },
  'wingdings 2': { 0x4f: '✗', 0x50: '✓', 0x51: '☒', 0x52: '☑', 0x53: '☒', 0x54: '☒', 0xa3: '☐' },
  symbol: {
    0x57: 'Ω',
    0x6d: 'µ',
    0xa3: '≤',
    0xb0: '°',
    0xb1: '±',
    0xb3: '≥',
    0xb4: '×',
    0xb7: '•',
    0xb8: '÷',
    0xb9: '≠',
    0xbb: '≈',
  },
}

/** A text as its font draws it. Some programs put 0xF000 before the places of such signs, where no letters are. */
export function inFont(font = '', text: string): string {
  const signs = fonts[font.toLowerCase()]
  const drawn = signs
    ? text.replace(/[!-\u00FF\uF000-\uF0FF]/g, (letter) => signs[letter.charCodeAt(0) & 0xff] ?? letter)
    : text
  return drawn.replace(/[\uF000-\uF0FF]/g, '')
}

const plain = '0123456789+-−=()ivxn'
const inPlace = (signs: string) => (text: string) =>
  /^[\s\d+\-−=()ivxn]+$/.test(text) ? text.replace(/\S/g, (sign) => signs[plain.indexOf(sign)]!) : text
const inRaisedSigns = inPlace('⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁻⁼⁽⁾ⁱᵛˣⁿ')

/** 10³ is no 103, and 5^(1,2) no 51,2. Words stay as they are: "1st" reads as well. */
export const raised = (text: string) =>
  /\d/.test(text) && /[,./]/.test(text) ? `^(${text.trim()})` : inRaisedSigns(text)
export const lowered = inPlace('₀₁₂₃₄₅₆₇₈₉₊₋₋₌₍₎ᵢᵥₓₙ')

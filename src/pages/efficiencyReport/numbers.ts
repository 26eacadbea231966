const grouped = new Intl.NumberFormat('tr')

/** 3000 is "3.000". */
export const turkish = (value: number | undefined) => grouped.format(value ?? 0)
export const euros = (value: number | undefined) => `€${turkish(value)}`

/** 62 with one decimal is "62,0". */
export const exactly = (value: number, decimals: number) => value.toFixed(decimals).replace('.', ',')

/** A text with figures in it: told`%${share}`. What the report leaves out, or what was counted from it, is a dash. */
export const told = (words: TemplateStringsArray, ...figures: unknown[]) =>
  String.raw({ raw: words }, ...figures.map(figureText))

function figureText(figure: unknown) {
  if (typeof figure !== 'number') return figure ?? '—'
  return Number.isNaN(figure) ? '—' : turkish(figure)
}

const units: [size: number, decimals: number, sign: string][] = [
  [1e9, 2, 'B'],
  [1e6, 1, 'M'],
  [1e3, 1, 'k'],
]

/** 2500000 is "2,5M". What lies just below a step keeps the smaller unit. */
export function fmtCompact(value: unknown): string {
  const number = Number(value ?? 0)
  const unit = units.find(([size]) => number >= size)
  return unit ? exactly(number / unit[0], unit[1]) + unit[2] : turkish(number)
}

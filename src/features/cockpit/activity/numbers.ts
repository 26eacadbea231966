const whole = new Intl.NumberFormat('tr')
const inTenths = new Intl.NumberFormat('tr', {
  minimumFractionDigits: 1,
  maximumFractionDigits: 1,
  useGrouping: false,
})

const units: [size: number, sign: string][] = [
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'k'],
]

/** "984,2M", "1,5k", "999" */
export function formatCompactNumber(num: unknown): string {
  const value = Number(num) || 0
  const unit = units.find(([size]) => value >= size)
  return unit ? inTenths.format(value / unit[0]) + unit[1] : whole.format(value)
}

/** "2.040"; what is no number stays as it is. */
export const figure = (value: unknown) => (typeof value === 'number' ? whole.format(value) : String(value))

/** The same, with dots for nothing. */
export const grouped = (value: number | undefined) => (value ? whole.format(value) : '...')

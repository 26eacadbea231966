const money = new Intl.NumberFormat('tr-TR', { minimumFractionDigits: 2, maximumFractionDigits: 2 })

export const currencyOf = (currency: string | null | undefined) => (currency || 'EUR').toUpperCase()

/** "1.234,50 €"; nothing for what is no number. */
export function formatReminderAmount(amt: unknown, currency?: string | null): string {
  const value = typeof amt === 'string' && amt.trim() ? Number(amt) : amt
  if (typeof value !== 'number' || Number.isNaN(value)) return ''
  const amount = money.format(value)
  const code = currencyOf(currency)
  return { EUR: `${amount} €`, USD: `$${amount}`, TRY: `${amount} ₺` }[code] ?? `${amount} ${code}`
}

/*
 * Turns the token figures of a turn into short texts for a badge and a longer explanation. Both go
 * through `formatTokenCount`; the badge first corrects totals that repeated cache reads have
 * inflated, while the explanation adds the quota cost and the fill of the memory. Missing figures
 * count as 0 throughout.
 */
import type { TokenUse } from '@/wire/conversations'

type Tokens = TokenUse | null | undefined

/**
 * Caps the cache in `believableTotal` and is the base of the memory percentage; the "1M" in the
 * explanation is written out separately and must change with it.
 */
const WINDOW = 1_000_000
const SUSPICIOUS_TOTAL = 2_000_000

/** "950", "2.8k", "1.23m" */
export function formatTokenCount(value: number | null | undefined): string {
  if (typeof value !== 'number' || Number.isNaN(value)) return '0'
  // Rounding comes before the unit is chosen, so 999.6 becomes "1k" and not "1000".
  const count = Math.round(value)
  if (count >= 1_000_000) {
    const millions = count / 1_000_000
    const text = millions.toFixed(millions >= 10 ? 1 : 2)
    // 2.00 becomes 2 and 1.50 becomes 1.5, while 1.05 stays. Both patterns need two decimals, so
    // 10.0 keeps its zero.
    return `${text.replace(/\.00$/, '').replace(/(\.[1-9])0$/, '$1')}m`
  }
  if (count >= 1000) {
    const thousands = count / 1000
    const text = thousands >= 100 && Number.isInteger(thousands) ? String(thousands) : thousands.toFixed(1)
    return `${text.replace(/\.0$/, '')}k`
  }
  return String(count)
}

/** "G: 128k · Ç: 2.8k · Top: 526k"; empty when there is nothing to show. */
export function formatTokenBadgeSummary(tokens: Tokens): string {
  if (!tokens) return ''
  const { input = 0, output = 0 } = tokens
  const total = believableTotal(tokens)
  if (total <= 0 && output <= 0 && input <= 0) return ''
  const parts = [
    input > 0 && `G: ${formatTokenCount(input)}`,
    output > 0 && `Ç: ${formatTokenCount(output)}`,
    `Top: ${formatTokenCount(total || input + output)}`,
  ]
  // A part whose count is 0 is `false` here and drops out with its separator.
  return parts.filter(Boolean).join(' · ')
}

const sumOf = ({ input = 0, output = 0, cache = 0 }: TokenUse) => input + output + cache

/** A turn with many steps reads the same cache again and again; it counts once, and no more than the window holds. */
function believableTotal(tokens: TokenUse): number {
  const { input = 0, output = 0, cache = 0 } = tokens
  // `||` also passes over a 0. Without a stated context, input and cache stand in for it, so a
  // large cache can lift it to the limit and the total then stays as it is.
  const context = tokens.context || tokens.effective_context || input + cache
  const total = tokens.total || sumOf(tokens)
  const isInflated = total > SUSPICIOUS_TOTAL && context > 0 && context < SUSPICIOUS_TOTAL
  return isInflated ? input + output + Math.min(cache, WINDOW) : total
}

/** How full the conversation's memory is. */
export function getContextTokens(tokens: Tokens): number {
  if (!tokens) return 0
  const { input = 0, total = 0, cache = 0 } = tokens
  // Without an input, 500 in total with 200 from the cache gives 300; a cache above the total
  // gives 0.
  return input > 0 ? input : Math.max(0, total - cache)
}

/** What the turn took from the quota. */
export function getNetQuotaTokens(tokens: Tokens): number {
  if (!tokens) return 0
  const { net = 0, output = 0, input = 0 } = tokens
  if (net > 0) return net
  // At most 400 of the input are added to the output: 9,000 in and 10 out cost 410.
  if (output > 0) return output + Math.min(input, 400)
  // An input of 5,000 or more, or none at all, counts as a flat 150.
  return input > 0 && input < 5000 ? input : 150
}

export function getTokenQuotaExplanation(tokens: Tokens): string {
  if (!tokens) return 'Token bilgisi mevcut değil.'
  const rule = '─'.repeat(40)
  const memory = getContextTokens(tokens)
  return [
    '🪙 Token Telemetrisi:',
    rule,
    `• Girdi (Input): ~${formatTokenCount(tokens.input)} Token`,
    `• Önbellek (Cache): ${formatTokenCount(tokens.cache)} Token`,
    `• Çıktı (Output): ~${formatTokenCount(tokens.output)} Token`,
    `• Toplam: ~${formatTokenCount(tokens.total || sumOf(tokens))} Token`,
    rule,
    `• Kotadan Harcanan Net: ~${formatTokenCount(getNetQuotaTokens(tokens))} Token`,
    `• Aktif Sohbet Hafızası: ${formatTokenCount(memory)} / 1M Token (%${((memory / WINDOW) * 100).toFixed(1)})`,
    '💡 Önceki sohbet geçmişi Google Prompt Caching ile önbelleğe alınır ve her yanıtta kotanızı tüketmez.',
  ].join('\n')
}

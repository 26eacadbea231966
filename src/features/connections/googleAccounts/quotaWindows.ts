import { formatRemaining } from '@/text/spans'
import { formatConvTime } from '@/text/times'
import type { AccountQuota, ProviderAccount } from '@/wire/connections/providerAccounts'

export type QuotaTone = 'done' | 'wait' | 'stop' | 'light'

/** One of the three windows in which a quota is measured, as its card says it. */
export interface QuotaWindow {
  title: string
  capacity: number
  /** What was used, in brackets. */
  counts: string
  used: number
  usedTone?: QuotaTone
  caption: string
  pace: string
  paceTone?: QuotaTone
  /** How far the bar reaches, in percent, and in which colour. */
  bar: number
  barTone: QuotaTone
  /** Where in the window we are. */
  elapsed: number
  elapsedTitle: string
  elapsedText: string
  start: string
  startTitle: string
  end: string
  endTitle: string
  /** Whether the provider named the end, or we guess it; nothing without an end. */
  isCertain?: boolean
  left: string
  leftTone?: QuotaTone
}

const number = new Intl.NumberFormat('tr-TR')
const tokensOf = (tokens = 0) => `${number.format(tokens)} Token`
const inside = (percent: number, least = 0, most = 100) => Math.min(most, Math.max(least, percent))
const barOf = (percent: number) => inside(percent)
const markOf = (percent = 0) => inside(percent, 1, 99)

/** What is still free: as the server says it, else what is not used. */
export const capacityOf = (said: number | undefined, used = 0) => said ?? Math.max(0, 100 - used)

export function fiveHourWindow({ quota = {}, is_cooling, cooldown_remaining_seconds = 0 }: ProviderAccount) {
  const used = quota.estimated_quota_percent ?? 0
  const recharge = quota.recharge_percent ?? 0
  const remaining = quota.remaining_window_seconds || (is_cooling && cooldown_remaining_seconds) || 0
  const duration = formatRemaining(remaining)
  return {
    title: '⏱️ 5-Saatlik Kota:',
    capacity: capacityOf(quota.available_capacity_percent, used),
    counts: `${quota.request_count ?? 0} İstek, ${tokensOf(quota.total_tokens)}`,
    used,
    usedTone: used >= 80 ? 'wait' : undefined,
    caption: '5 Saatlik Kota & Kapasite İlerleme Çubuğu',
    ...(is_cooling
      ? { pace: '⚡ Yenilenme Devam Ediyor', paceTone: 'done' }
      : quota.is_pace_warning
        ? { pace: '⚠️ Hızlı Tüketim (Zamanın İlerisinde)', paceTone: 'wait' }
        : { pace: 'Dengeli Hız' }),
    bar: barOf(is_cooling ? recharge : used),
    barTone: is_cooling ? 'done' : quota.is_pace_warning ? 'wait' : 'light',
    elapsed: markOf(quota.time_elapsed_percent),
    elapsedTitle: `5 Saatlik Süre Dilimi: %${quota.time_elapsed_percent ?? 0}`,
    elapsedText: `5 Saatlik Süre: %${quota.time_elapsed_percent ?? 0} tamamlandı`,
    start: formatConvTime(quota.window_start_at) || 'Pasif',
    startTitle: 'Döngü başlangıcı (ilk istem)',
    end: formatConvTime(quota.window_resets_at) || 'Hazır',
    endTitle: '5 saatlik sıfırlanma zamanı',
    isCertain: certainty(quota.window_resets_at, quota.is_authoritative_reset),
    left: !remaining
      ? 'Sıfırlanmaya: Hazır'
      : is_cooling
        ? `⚡ %${recharge} yenilendi (~${duration} kaldı)`
        : `Sıfırlanmaya: ~${duration}`,
    leftTone: is_cooling ? 'done' : undefined,
  } satisfies QuotaWindow
}

function dayWindow(quota: AccountQuota): QuotaWindow {
  const used = quota.daily_quota_percent ?? 0
  const duration = formatRemaining(quota.daily_remaining_seconds ?? 86_400)
  return {
    title: '☀️ Günlük Kota Sınırı (24s):',
    capacity: capacityOf(quota.daily_available_capacity_percent, used),
    counts: tokensOf(quota.daily_total_tokens),
    used,
    usedTone: used >= 80 ? 'wait' : undefined,
    caption: 'Günlük Kota Tüketim Oranı & 24 Saatlik Süre İşaretçisi',
    ...(quota.is_daily_exhausted
      ? { pace: '🌱 Günlük Yenilenme Modunda', paceTone: 'done' }
      : quota.daily_is_pace_warning
        ? { pace: '⚠️ Hızlı Tüketim (Günlük Sürenin İlerisinde)', paceTone: 'wait' }
        : { pace: 'Dengeli Günlük Hız' }),
    bar: barOf(used),
    barTone: used >= 90 ? 'wait' : 'light',
    elapsed: markOf(quota.daily_time_elapsed_percent),
    elapsedTitle: `24 Saatlik Süre Dilimi: %${quota.daily_time_elapsed_percent ?? 0}`,
    elapsedText: `Günlük Süre: %${quota.daily_time_elapsed_percent ?? 0} tamamlandı`,
    start: formatConvTime(quota.daily_window_start_at) || 'Pasif',
    startTitle: '24s Döngü başlangıcı',
    end: formatConvTime(quota.daily_window_resets_at) || 'Hazır',
    endTitle: '24 saatlik sıfırlanma zamanı',
    isCertain: certainty(quota.daily_window_resets_at, quota.daily_is_authoritative_reset),
    left: quota.is_daily_exhausted ? `🌱 Yenileniyor (~${duration} kaldı)` : `Sıfırlanmaya: ~${duration}`,
    leftTone: quota.is_daily_exhausted ? 'done' : undefined,
  }
}

function weekWindow(quota: AccountQuota): QuotaWindow {
  const used = quota.weekly_quota_percent ?? 0
  return {
    title: '📅 Haftalık Kota Sınırı (7 Gün):',
    capacity: capacityOf(quota.weekly_available_capacity_percent, used),
    counts: tokensOf(quota.weekly_total_tokens),
    used,
    usedTone: used >= 80 ? 'stop' : undefined,
    caption: 'Haftalık Kota Tüketim Oranı & 7 Günlük Süre İşaretçisi',
    ...(quota.is_weekly_exhausted
      ? { pace: '🌱 Haftalık Yenilenme Modunda', paceTone: 'done' }
      : quota.weekly_is_pace_warning
        ? { pace: '⚠️ Hızlı Tüketim (Haftalık Sürenin İlerisinde)', paceTone: 'wait' }
        : { pace: 'Dengeli Haftalık Hız' }),
    bar: barOf(used),
    barTone: used >= 95 ? 'stop' : quota.weekly_is_pace_warning ? 'wait' : 'light',
    elapsed: markOf(quota.weekly_time_elapsed_percent),
    elapsedTitle: `7 Günlük Haftalık Süre Dilimi: %${quota.weekly_time_elapsed_percent ?? 0}`,
    elapsedText: `Haftalık Süre: %${quota.weekly_time_elapsed_percent ?? 0} tamamlandı`,
    start: formatConvTime(quota.weekly_window_start_at) || 'Pasif',
    startTitle: '7 Günlük Döngü başlangıcı',
    end: formatConvTime(quota.weekly_window_resets_at) || 'Hazır',
    endTitle: 'Haftalık sıfırlanma zamanı',
    isCertain: certainty(quota.weekly_window_resets_at, quota.weekly_is_authoritative_reset),
    left: `Sıfırlanmaya: ~${formatRemaining(quota.weekly_remaining_seconds ?? 604_800)}`,
    leftTone: quota.is_weekly_exhausted ? 'stop' : undefined,
  }
}

const certainty = (end?: number, isAuthoritative = false) => (end ? isAuthoritative : undefined)

export const quotaWindowsOf = (account: ProviderAccount): QuotaWindow[] => [
  fiveHourWindow(account),
  dayWindow(account.quota ?? {}),
  weekWindow(account.quota ?? {}),
]

/** What the three windows together come to; empty while there is nothing to mind. */
export function quotaAdvice({ quota = {}, is_cooling, cooldown_remaining_seconds }: ProviderAccount): string {
  if (is_cooling)
    return `%${quota.recharge_percent ?? 0} yenilendi, tam kapasiteye ~${formatRemaining(cooldown_remaining_seconds)} kaldı`
  return quota.is_pace_warning || quota.weekly_is_pace_warning
    ? '⚠️ Dikkat: Kullanımınız zaman akışına göre daha hızlı ilerliyor. Kota erken dolabilir.'
    : ''
}

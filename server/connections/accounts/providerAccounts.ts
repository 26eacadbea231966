import { formatRemaining } from '../../../src/text/spans.ts'
import type { AccountQuota, ProviderAccount, SwitchDirective } from '../../../src/wire/connections/providerAccounts.ts'
import { Refusal } from '../../api.ts'
import { type Finish, now, type Turn } from '../../chat/turn.ts'
import type { Company } from '../../company.ts'
import { storedState } from '../storedState.ts'

interface KeptAccount extends Pick<ProviderAccount, 'id' | 'email' | 'name' | 'label'> {
  uses: { at: number; tokens: number }[]
  locked_at?: number
  locked_until?: number
}

interface State {
  accounts: KeptAccount[]
  active: string
  /** Becomes the active one as soon as nothing runs. */
  next?: string
}

const HOUR = 3600
const windows = {
  fiveHours: { length: 5 * HOUR, tokens: 120_000 },
  day: { length: 24 * HOUR, tokens: 400_000 },
  week: { length: 7 * 24 * HOUR, tokens: 1_600_000 },
}
const USED_UP_LOCK = 4 * HOUR + 12 * 60

const usesOf = (...uses: [hoursAgo: number, tokens: number][]) =>
  uses.map(([hoursAgo, tokens]) => ({ at: now() - hoursAgo * HOUR, tokens }))

const firstAccounts = (): State => ({
  active: 'google_1',
  accounts: [
    {
      id: 'google_1',
      email: 'orvel@tovin.example',
      name: 'Orvel',
      uses: usesOf([100, 310_000], [30, 140_000], [9, 60_000], [2.5, 31_000], [1, 12_000]),
    },
    { id: 'google_2', email: 'atolye@tovin.example', name: 'Tovin Atölye', uses: usesOf([60, 90_000]) },
    {
      id: 'google_3',
      email: 'yedek@tovin.example',
      label: '3. Yedek Hesap',
      uses: usesOf([70, 800_000], [3, 120_000]),
      locked_at: now() - 2 * HOUR,
      locked_until: now() + 25.5 * HOUR,
    },
  ],
})

/** The accounts at the AI provider. The agents work under one of them, and what they use is counted there. */
export function createProviderAccounts(company: Company) {
  const state = storedState(company, 'provider_accounts', firstAccounts)

  const find = (id: string) => {
    const account = state.get().accounts.find((one) => one.id === id)
    if (!account) throw new Refusal(404, 'Böyle bir hesap yok.')
    return account
  }
  const put = (account: KeptAccount) =>
    state.change({ accounts: state.get().accounts.map((one) => (one.id === account.id ? account : one)) })
  const isLocked = ({ locked_until = 0 }: KeptAccount) => locked_until > now()

  function list() {
    const { accounts, active } = state.get()
    const shown = accounts.map((account) => describe(account, account.id === active))
    return { accounts: shown, active_account: shown.find(({ is_active }) => is_active) ?? null }
  }

  function spend(tokens: number) {
    const account = find(state.get().active)
    const since = now() - windows.week.length
    put({ ...account, uses: [...account.uses.filter(({ at }) => at > since), { at: now(), tokens }] })
  }

  /** The provider locks the account under which the agents work. */
  function useUp() {
    const account = find(state.get().active)
    const { fiveHours } = windows
    const left = fiveHours.tokens - windowOf(account, fiveHours).tokens
    const uses = [...account.uses, { at: now(), tokens: Math.max(0, left) }]
    put({ ...account, uses, locked_at: now(), locked_until: now() + USED_UP_LOCK })
  }

  const hasQuota = () => !isLocked(find(state.get().active))

  /** Asks the owner whether the task may go on under another account. */
  function askForAnother({ id: task_db_id, conversation_id }: Turn) {
    const { accounts, active } = state.get()
    const current = find(active)
    const spare = accounts.find((account) => account.id !== active && !isLocked(account))
    company.sockets.sendToAll({
      type: 'quota_switch_required',
      conversation_id,
      task_db_id,
      current_account: { name: current.name, label: current.label },
      target_account: spare && { id: spare.id, name: spare.name ?? spare.label, email: spare.email },
      wait_duration_human: formatRemaining((current.locked_until ?? 0) - now()),
    })
  }

  function choose(id: string): KeptAccount {
    const account = find(id)
    if (isLocked(account)) throw new Refusal(409, 'Bu hesap kota kilidinde; başka bir hesap seçin.')
    state.change({ active: id, next: undefined })
    return account
  }

  function switchTo(id: string, directive: SwitchDirective): string {
    const running = company.turns.all()
    if (directive === 'graceful' && running.length) {
      const account = find(id)
      if (isLocked(account)) throw new Refusal(409, 'Bu hesap kota kilidinde; başka bir hesap seçin.')
      state.change({ next: id })
      return `Mevcut yanıt bitince ${nameOf(account)} hesabına geçilecek.`
    }
    const account = choose(id)
    if (directive === 'stop') for (const turn of running) company.turns.cancel(turn.conversation_id)
    company.sockets.sendToAll({ type: 'account_switched' })
    return `${nameOf(account)} hesabına geçildi.`
  }

  /** What it used is counted. A switch that waited for the running answers is made when the last of them has ended. */
  function turnEnded(turn: Turn, { lacksQuota }: Finish) {
    spend(turn.answer.tokens?.net ?? 0)
    if (lacksQuota) askForAnother(turn)
    const { next } = state.get()
    if (!next || company.turns.all().length) return
    const account = choose(next)
    company.sockets.sendToAll({ type: 'account_switched', message: `⚡ ${nameOf(account)} hesabına geçildi.` })
  }

  /** The task that ran out of quota goes on where it stopped, unless somebody has taken it up by now. */
  function goOnUnder(id: string, conversationId: string): string {
    const account = choose(id)
    company.sockets.sendToAll({ type: 'account_switched' })
    if (!company.ledger.isBrokenOff(conversationId)) return `${nameOf(account)} hesabına geçildi.`
    company.additions.resume(conversationId)
    return `${nameOf(account)} hesabına geçildi, görev kaldığı yerden sürüyor.`
  }

  function add({ email, label }: { email?: string; label?: string | null }): string {
    const { accounts } = state.get()
    const number = accounts.length + 1
    const known = accounts.find((one) => email && one.email === email)
    const account: KeptAccount = {
      id: known?.id ?? `google_${number}`,
      email: email ?? `hesap${number}@tovin.example`,
      label: label || known?.label || `${number}. Hesap`,
      uses: known?.uses ?? [],
    }
    if (known) put(account)
    else state.change({ accounts: [...accounts, account] })
    return `${account.email} hesabı eklendi.`
  }

  return { list, useUp, hasQuota, turnEnded, switchTo, goOnUnder, add }
}

export type ProviderAccountsDesk = ReturnType<typeof createProviderAccounts>

const nameOf = ({ name, label, email }: KeptAccount) => name || label || email || 'Google'

const percent = (part: number, whole: number) => Math.round((100 * part) / whole)

/** A window begins with the first use that it holds. */
function windowOf({ uses }: KeptAccount, { length, tokens: limit }: { length: number; tokens: number }) {
  const inside = uses.filter(({ at }) => at > now() - length)
  const tokens = inside.reduce((sum, use) => sum + use.tokens, 0)
  const start = inside[0]?.at
  const elapsed = start ? percent(now() - start, length) : 0
  const used = percent(tokens, limit)
  return {
    tokens,
    requests: inside.length,
    used,
    capacity: Math.max(0, 100 - used),
    start: start && Math.round(start),
    end: start && Math.round(start + length),
    elapsed,
    left: start ? Math.round(start + length - now()) : 0,
    isFast: used > 20 && used > elapsed,
  }
}

function describe(account: KeptAccount, is_active: boolean): ProviderAccount {
  const { id, email, name, label, locked_at = 0, locked_until = 0 } = account
  const five = windowOf(account, windows.fiveHours)
  const day = windowOf(account, windows.day)
  const week = windowOf(account, windows.week)
  const lock = Math.max(0, Math.round(locked_until - now()))
  const is_cooling = lock > 0
  const quota: AccountQuota = {
    estimated_quota_percent: is_cooling ? 100 : five.used,
    available_capacity_percent: is_cooling ? 0 : five.capacity,
    total_tokens: five.tokens,
    time_elapsed_percent: five.elapsed,
    window_start_at: five.start,
    window_resets_at: is_cooling ? Math.round(locked_until) : five.end,
    remaining_window_seconds: is_cooling ? lock : five.left,
    is_pace_warning: five.isFast,
    is_authoritative_reset: is_cooling,
    request_count: five.requests,
    recharge_percent: is_cooling ? percent(now() - locked_at, locked_until - locked_at) : undefined,
    live_reset_seconds: lock,
    status_badge: is_cooling ? '🔴 Kota Kilidinde' : five.isFast ? '🟡 Hızlı Tüketim' : '🟢 Sağlıklı & Aktif',
    mood_summary: is_cooling ? undefined : `Son beş saatte ${five.requests} istek işlendi.`,
    daily_quota_percent: day.used,
    daily_available_capacity_percent: day.capacity,
    daily_total_tokens: day.tokens,
    daily_time_elapsed_percent: day.elapsed,
    daily_window_start_at: day.start,
    daily_window_resets_at: day.end,
    daily_remaining_seconds: day.left,
    daily_is_pace_warning: day.isFast,
    is_daily_exhausted: day.used >= 100,
    weekly_quota_percent: week.used,
    weekly_available_capacity_percent: week.capacity,
    weekly_total_tokens: week.tokens,
    weekly_time_elapsed_percent: week.elapsed,
    weekly_window_start_at: week.start,
    weekly_window_resets_at: week.end,
    weekly_remaining_seconds: week.left,
    weekly_is_pace_warning: week.isFast,
    is_weekly_exhausted: week.used >= 100,
  }
  return { id, email, name, label, is_active, is_cooling, cooldown_remaining_seconds: lock, quota }
}

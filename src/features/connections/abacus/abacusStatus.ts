import type { AbacusFacts, AbacusReply } from '@/wire/connections/agentLogins'

/** How the parallel agent on the server's command line stands. */
export interface AbacusCliStatus extends AbacusFacts {
  /** It is signed in. */
  logged_in: boolean
  cli_path?: string
  version?: string
  plan_name?: string
}

export const unknownAbacus: AbacusCliStatus = {
  is_configured: false,
  logged_in: false,
  plan_name: 'CLI Entegrasyonu',
  auth_method: 'CLI Oturumu',
}

/** The server may tell most facts at either of two places; where both have one, that in `config` counts. */
export function normaliseAbacus({ config = {}, ...flat }: AbacusReply): AbacusCliStatus {
  const logged_in = Boolean(flat.logged_in ?? flat.is_connected ?? config.is_connected)
  return {
    ...config,
    is_configured: Boolean(flat.is_configured || logged_in || config.is_configured),
    logged_in,
    cli_path: config.cli_path || '/usr/local/bin/abacusai',
    version: config.version || 'v2.10.16',
    auth_name: config.auth_name || flat.auth_name,
    auth_email: config.auth_email || flat.auth_email,
    auth_org: config.auth_org || flat.auth_org,
    auth_method: config.auth_method || flat.auth_method,
    credits_used: config.credits_used ?? flat.credits_used ?? 0,
    conversation_count: config.conversation_count ?? flat.conversation_count ?? 0,
    last_turn_credits: config.last_turn_credits ?? flat.last_turn_credits ?? 0,
    quota_status: config.quota_status || flat.quota_status || (logged_in ? '🟢 Sağlıklı & Aktif' : 'Bağlı Değil'),
    is_quota_exhausted: Boolean(config.is_quota_exhausted ?? flat.is_quota_exhausted),
    quota_exhausted_reason: config.quota_exhausted_reason || flat.quota_exhausted_reason,
    status_message: config.status_message || flat.status_message,
  }
}

export const methodOf = ({ auth_method }: AbacusCliStatus) =>
  auth_method === 'environment variable' ? 'Ortam / Token' : auth_method || 'CLI Oturumu'

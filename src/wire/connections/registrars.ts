/** An account at a domain registrar. Each registrar fills the fields that it knows. */
export interface RegistrarStatus {
  account?: {
    connected?: boolean
    provider?: string
    username?: string
    /** How it was linked. */
    auth_mode?: string
    tier?: string
    default_nameservers?: string[]
    /** Shown as the server wrote it. */
    last_synced_at?: string
  }
  domains?: RegistrarDomain[]
}

export interface RegistrarDomain {
  domain: string
  nameservers?: string[]
  /** Its nameservers are those of the edge provider. */
  cloudflare_proxied?: boolean
  project_id?: string
  expires_at?: string
  period_years?: number
  renewal_price_eur?: number
  purchase_price_usd?: number
  renewal_price_usd?: number
}

/** What the world's nameservers say of a domain now. */
export interface LiveDns {
  domain?: string
  live_nameservers?: string[]
  delegated_to_cloudflare?: boolean
}

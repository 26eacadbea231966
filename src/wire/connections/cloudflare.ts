/** The account at the DNS and edge provider, with a zone for each domain. */
export interface CloudflareStatus {
  connected?: boolean
  account_id?: string
  account_name?: string
  email?: string
  last_synced_at?: string
  /** The nameservers that the provider has given to the account. */
  default_nameservers?: string[]
  zones?: CloudflareZone[]
}

export interface CloudflareZone {
  id: string
  name: string
  name_servers?: string[]
  plan?: string
  /** "active" once the domain leads here; until then the provider waits for its nameservers. */
  status?: string
}

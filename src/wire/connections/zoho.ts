/** The company's mail organisation as the server reports it. */
export interface ZohoMailStatus {
  /** The main mailbox is linked. */
  connected?: boolean
  /** It is linked through the provider's API, not only through mail access. */
  api_connected?: boolean
  connected_mailboxes?: unknown[]
  client_id?: string
  /** Addresses that were proposed and wait for the owner's word. */
  pending_aliases?: string[]
  account?: { email?: string; primary_mailbox?: string; imap_server?: string; smtp_server?: string }
  domains?: MailDomain[]
  mailboxes?: Mailbox[]
  aliases?: string[]
}

export interface MailDomain {
  domain?: string
  status?: string
  is_primary?: boolean
  is_verified?: boolean
  mx_configured?: boolean
  dkim_configured?: boolean
  verification_code?: string
  primary_mailbox?: string
}

export interface Mailbox {
  mailbox_address?: string
  primary_email?: string
  display_name?: string
  aliases?: string[]
  api_connected?: boolean
  smtp_connected?: boolean
}

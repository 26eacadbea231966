/*
 * What the connected services are given where nobody has said anything else. Empty values stay empty: a made-up
 * nameserver, address or number would take a real domain off the air or ring at a stranger's.
 */

/** Where the owner makes an access token for the database service. */
export const supabaseTokenPage = 'https://supabase.com/dashboard/account/tokens'

/** Where the owner finds the keys of the two further agents, and how such keys begin. */
export const abacusKeyPage = 'https://abacus.ai/'
export const abacusKeyPrefix = 's2_'
export const deepSeekKeyPage = 'https://platform.deepseek.com/api_keys'
export const deepSeekKeyPrefix = 'sk-'

/** The owner's WhatsApp line as the subscriptions screen shows it, and the server's page that links it. */
export const whatsAppLine = ''
export const whatsAppPage = ''

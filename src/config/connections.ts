/*
 * What the connected services are given where nobody has said anything else. Empty values stay empty: a made-up
 * nameserver, address or number would take a real domain off the air or ring at a stranger's.
 */

/** Where the owner makes an access token for the database service. */
export const supabaseTokenPage = 'https://supabase.com/dashboard/account/tokens'

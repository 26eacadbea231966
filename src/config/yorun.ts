/**
 * With what the learning app's three built-in users sign in while the server cannot be reached: by user name, the PIN
 * as `node scripts/offlinePin.mjs` writes it. Nobody signs in offline while this is empty.
 *
 * Whoever has the page has these texts and can try all four-digit PINs on them. So let them differ from the PINs that
 * the server knows.
 */
export const offlinePins: Partial<Record<'lomi' | 'talvia' | 'orvel', string>> = {}

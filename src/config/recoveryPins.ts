/**
 * Where the server names PINs that may still open an account whose stored sign-in has ended: `{ pins: [...] }`. They
 * are asked for when they are needed and kept nowhere. Empty: nobody asks.
 */
export const recoveryPinsPath = ''

import { offlinePins } from '@/config/yorun'
import { DEFAULT_PUBLIC_PROFILES, type UserAccount } from './records'

const bytesOf = (hex: string) => Uint8Array.from(hex.match(/../g) ?? [], (pair) => parseInt(pair, 16))
const hexOf = (bytes: ArrayBuffer) => Array.from(new Uint8Array(bytes), (b) => b.toString(16).padStart(2, '0')).join('')

async function matches(pin: string, kept: string): Promise<boolean> {
  const [rounds = '', salt = '', hash = ''] = kept.split(':')
  const key = await crypto.subtle.importKey('raw', new TextEncoder().encode(pin), 'PBKDF2', false, ['deriveBits'])
  const how = { name: 'PBKDF2', hash: 'SHA-256', salt: bytesOf(salt), iterations: Number(rounds) }
  return hexOf(await crypto.subtle.deriveBits(how, key, 256)) === hash
}

/** The built-in user whom this offline PIN lets in, while the server cannot be asked. */
export async function offlineFallbackLogin(
  username: string,
  pin: string,
  pins: Partial<Record<string, string>> = offlinePins,
): Promise<UserAccount | undefined> {
  const name = username.toLowerCase()
  const kept = Object.hasOwn(pins, name) ? pins[name] : undefined
  // A page that came over plain http has no `crypto.subtle`.
  const isRight = kept ? await matches(pin.trim(), kept).catch(() => false) : false
  return isRight ? DEFAULT_PUBLIC_PROFILES.find((profile) => profile.username === name) : undefined
}

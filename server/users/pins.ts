import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const stretch = promisify<string, Buffer, number, Buffer>(scrypt)
const length = 32

/** Slow on purpose: who gets hold of the records must not be able to try out all short PINs. */
export async function hashPin(pin: string): Promise<string> {
  const salt = randomBytes(16)
  return `${salt.toString('base64')}:${(await stretch(pin, salt, length)).toString('base64')}`
}

export async function isPin(pin: string, hash: string): Promise<boolean> {
  const [salt = '', expected = ''] = hash.split(':').map((part) => Buffer.from(part, 'base64'))
  return timingSafeEqual(await stretch(pin, salt as Buffer, length), expected as Buffer)
}

import { Refusal } from '../api.ts'

const SHORTEST = 6

/** All that is kept and shown of a secret that somebody typed in: "sk-…a1b2". */
export function maskSecret(secret: string): string {
  const prefix = /^[a-z]{2,4}[-_]/i.exec(secret)?.[0] ?? ''
  return `${prefix}…${secret.length > 2 * SHORTEST ? secret.slice(-4) : ''}`
}

/** No service is really asked. So that a refusal can be tried, secrets that are too short or contain "hata" are refused. */
export function checkSecret(secret: string, detail: string): string {
  if (secret.length < SHORTEST || /hata/i.test(secret)) throw new Refusal(401, detail)
  return secret
}

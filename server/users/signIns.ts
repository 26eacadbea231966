import { createHash, randomBytes } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import type { UserAccount } from '../../src/features/users/contract.ts'
import { getUserEffectiveRole } from '../../src/features/users/roles/roleNames.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { mayAdminister } from './accounts.ts'
import { hashPin, isPin } from './pins.ts'
import { createTries } from './tries.ts'

interface SignIn {
  key: string
  user_id: string
  has_ended?: boolean
}

const hashOf = (token: string) => createHash('sha256').update(token).digest('hex')
const tokenOf = ({ headers }: FastifyRequest) => String(headers['x-user-token'] ?? '')

/** Who is signed in. A sign-in lasts until the user gets another PIN or is deleted. */
export function createSignIns({ accounts, records, settings }: Pick<Company, 'accounts' | 'records' | 'settings'>) {
  const signIns = records.shelf<SignIn>('sign_ins')
  const tries = createTries()
  /** Takes as long as a real one, so that nobody learns from the time which names there are. */
  const noPin = hashPin(randomBytes(16).toString('hex'))

  /** The PIN of a setting, or made up at this start, opens an account until its user has set one. */
  async function isRight(username: string, pin: string): Promise<boolean> {
    const pinHash = accounts.forSignIn(username)?.pinHash
    const isOwn = await isPin(pin, pinHash ?? (await noPin))
    const first = settings.pins[username]
    return pinHash ? isOwn : Boolean(first) && hashOf(first!) === hashOf(pin)
  }

  async function check(username: string, pin: string, deviceId: string): Promise<UserAccount> {
    const who = `${deviceId} ${username}`
    const wait = tries.begin(who)
    if (wait) throw new Refusal(429, `Çok fazla hatalı deneme. ${wait} saniye sonra yeniden deneyin.`)
    const isKnown = await isRight(username, pin)
    const account = accounts.forSignIn(username)?.account
    if (!isKnown || !account) throw new Refusal(401, 'Hatalı kullanıcı adı veya şifre.')
    tries.succeeded(who)
    return account
  }

  function begin(userId: string): string {
    const token = randomBytes(32).toString('base64url')
    const key = hashOf(token)
    signIns.put(key, { key, user_id: userId }, userId)
    return token
  }

  const signInOf = (request: FastifyRequest) => signIns.get(hashOf(tokenOf(request)))

  function userOf(request: FastifyRequest): UserAccount | undefined {
    const signIn = signInOf(request)
    const user = signIn && !signIn.has_ended ? accounts.get(signIn.user_id) : undefined
    return user?.status === 'active' ? user : undefined
  }

  /** Whose sign-in the request carries, also where that has ended. */
  const idOf = (request: FastifyRequest) => signInOf(request)?.user_id

  /** Ends what the user has begun anywhere, but for the sign-in that asks for it. */
  function end(userId: string, request?: FastifyRequest) {
    const own = request && hashOf(tokenOf(request))
    for (const signIn of signIns.list(userId))
      if (signIn.key !== own) signIns.put(signIn.key, { ...signIn, has_ended: true }, userId)
  }

  function requireAdministrator(request: FastifyRequest): UserAccount {
    const user = userOf(request)
    if (!user || !mayAdminister(user)) throw new Refusal(403, 'Bunun için yönetici girişi gerekir.')
    return user
  }

  function requireParent(request: FastifyRequest) {
    const user = userOf(request)
    const isParent = ['master', 'parent'].includes(getUserEffectiveRole(user)) || user?.yorun_permissions?.parent_panel
    if (!isParent) throw new Refusal(403, 'Bunun için ebeveyn girişi gerekir.')
  }

  return { check, begin, userOf, idOf, end, requireAdministrator, requireParent }
}

export type SignIns = ReturnType<typeof createSignIns>

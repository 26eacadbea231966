import { ref } from 'vue'
import { ownerAccount } from '@/config/owner'
import { storedPair } from '@/platform/devicePair'
import { ACCOUNT, opensLocked } from '@/platform/lockRules'
import { failureText } from '@/platform/requests/failures'
import type { Reply, Server } from '@/platform/server'
import { localStore, tabStore } from '@/platform/storage'
import { plainName } from '@/text/plainName'
import { LIMIT_MS } from './limits'

interface LoginReply {
  user?: { token?: string }
  user_token?: string
}

interface How {
  limit?: number
  /** Lets the order outlive the page. */
  keepalive?: boolean
}

/**
 * The way of everything that changes or sends something. An admitted device alone only reads: behind the workspace's lock,
 * somebody signs in here first. That counts until this page is left, and opens nothing else.
 */
export function createOrders(server: Server) {
  const isSignInOpen = ref(false)
  const username = ref(localStore.readJson<{ username?: string }>(ACCOUNT)?.username || ownerAccount.username)
  const pin = ref('')
  const signInFailure = ref('')
  const isSigningIn = ref(false)
  let token = ''
  let settle: ((isSignedIn: boolean) => void) | undefined
  let signedIn = Promise.resolve(false)

  /** All that wait are answered together. */
  function askWho(why = '') {
    signInFailure.value = why
    if (isSignInOpen.value) return signedIn
    // It takes somebody else than who was refused.
    if (why) username.value = ownerAccount.username
    isSignInOpen.value = true
    return (signedIn = new Promise((resolve) => (settle = resolve)))
  }

  function endSignIn(isSignedIn = false) {
    isSignInOpen.value = false
    pin.value = ''
    settle?.(isSignedIn)
  }

  async function signIn() {
    if (isSigningIn.value) return
    isSigningIn.value = true
    signInFailure.value = ''
    const who = { username: plainName(username.value), pin: pin.value.trim() }
    const question = { ...who, project_id: 'tovin', device_id: storedPair().id, is_for_order: true }
    const options = { signal: AbortSignal.timeout(LIMIT_MS) }
    const reply = await server.post<LoginReply>('/api/auth/user-login', question, options)
    isSigningIn.value = false
    if (!isSignInOpen.value) return
    token = (reply.ok && (reply.body?.user?.token || reply.body?.user_token)) || ''
    if (token) endSignIn(true)
    else signInFailure.value = failureText(reply, 'Hatalı kullanıcı adı veya şifre.')
  }

  /** Begins at once where nobody has to sign in: whoever leaves the page right after a press has pressed. */
  async function whenSignedIn<Result>(deed: () => Promise<Result>): Promise<Result | undefined> {
    if (!token && opensLocked(localStore, tabStore) && !(await askWho())) return undefined
    return deed()
  }

  /** Where the server wants somebody else for it, he can sign in, and the order goes out again. */
  async function order<Body>(method: 'POST' | 'PATCH', path: string, json: unknown, how: How): Promise<Reply<Body>> {
    const { limit = LIMIT_MS, keepalive } = how
    const headers = token ? { 'x-user-token': token } : undefined
    const signal = AbortSignal.timeout(limit)
    const reply = await server.request<Body>(method, path, { json, headers, keepalive, signal })
    if (reply.status !== 403 || !(await askWho(reply.detail))) return reply
    return order(method, path, json, how)
  }

  return {
    post: <Body>(path: string, json: unknown, how: How = {}) => order<Body>('POST', path, json, how),
    patch: <Body>(path: string, json: unknown, how: How = {}) => order<Body>('PATCH', path, json, how),
    whenSignedIn,
    signIn: { isSignInOpen, username, pin, signInFailure, isSigningIn, signIn, endSignIn },
  }
}

export type Orders = ReturnType<typeof createOrders>

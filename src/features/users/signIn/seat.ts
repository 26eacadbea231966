import { COMING } from '@/platform/lockRules'
import { localStore } from '@/platform/storage'
import { type Reply, userHeaders } from '@/platform/server'
import type { Workspace } from '@/workspace'
import type { UserAccount } from '../contract'
import type { Successors } from './successors'

/** The lock has no other way out: on a line that hangs, the owner must be able to try again. */
const ANSWER_WITHIN_MS = 15_000
/** Whoever tries again waits for it. */
const GIVE_BACK_WITHIN_MS = 4000

export interface LoginReply {
  ok?: boolean
  user?: UserAccount
  user_token?: string
  detail?: string
  error?: string
}

export interface SessionReply {
  authenticated?: boolean
  project_allowed?: boolean
  user?: UserAccount
}

/** Whether who has asked still wants to come in: somebody else may have been chosen meanwhile. */
type IsWanted = () => boolean

const unasked = { ok: false, status: 0, body: null, detail: '' }
const inTime = (limit = ANSWER_WITHIN_MS) => ({ signal: AbortSignal.timeout(limit) })

/**
 * The server answers a device with the rights of whoever has signed in there last, from before any page hears that he
 * may come in. What the one before would learn from that is not about his own work: he would leave it.
 */
export function createSeat({ access, server }: Pick<Workspace, 'access' | 'server'>, successors: Successors) {
  let newest: Promise<unknown> = Promise.resolve()

  const expect = (withinMs: number) => localStore.write(COMING, String(Date.now() + withinMs))
  function isComing() {
    const until = localStore.read(COMING)
    // The tab in which he was signing in has ended before the answer came.
    if (until && Number(until) < Date.now()) {
      expect(GIVE_BACK_WITHIN_MS)
      newest = newest.then(giveBack)
    }
    return until !== null
  }
  server.waitWhile(() => isComing() || !successors.isOwnPage())

  const askSession = (headers: Record<string, string>, limit?: number) =>
    server.get<SessionReply>('/api/auth/user-session?project_id=tovin', { headers, ...inTime(limit) })

  /** To whoever is signed in here. Until the server has heard it, nobody knows for whom it answers. */
  async function giveBack() {
    expect(GIVE_BACK_WITHIN_MS)
    const { status } = await askSession(userHeaders(), GIVE_BACK_WITHIN_MS)
    if (status) localStore.remove(COMING)
  }

  /** One asks after the other, and who does not come in after all gives the device back. */
  async function askFor<Body extends { user?: UserAccount }>(
    username: string,
    isWanted: IsWanted,
    ask: () => Promise<Reply<Body>>,
  ) {
    const isOwn = successors.isOwn({ username })
    if (!isOwn) await successors.letFinish()
    const answer = newest.then(() => {
      if (!isWanted()) return unasked
      if (!isOwn) expect(ANSWER_WITHIN_MS + GIVE_BACK_WITHIN_MS)
      return ask()
    })
    newest = answer.then(({ status, body }) => {
      // Without an answer, the server may have let him in all the same.
      if (!status || !isWanted()) return giveBack()
      // Whoever comes in ends the wait himself, when all tabs can see who he is.
      if (!body?.user) localStore.remove(COMING)
    })
    return answer
  }

  return {
    signIn: (username: string, pin: string, isWanted: IsWanted) =>
      askFor(username, isWanted, () => {
        const form = { username, pin, project_id: 'tovin', device_id: access.deviceId.value }
        return server.post<LoginReply>('/api/auth/user-login', form, inTime())
      }),
    /** Takes up the sign-in that an enrolment holds. */
    resume: (username: string, token: string, isWanted: IsWanted) =>
      askFor(username, isWanted, () => askSession({ 'x-user-token': token })),
  }
}

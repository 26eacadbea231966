import { inTime, untilAnswered } from '@/platform/requests/patience'
import type { Reply } from '@/platform/server'
import { plainName } from '@/text/plainName'
import type { Workspace } from '@/workspace'
import type { UserAccount } from '../contract'
import type { Successors } from './successors'

/** The lock has no other way out: on a line that hangs, the owner must be able to try again. */
const ANSWER_WITHIN_MS = 15_000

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

/** To whom the server tells at this device what it tells by itself: to whoever has signed in there last. */
export function createSeat(
  { access, server, users }: Pick<Workspace, 'access' | 'server' | 'users'>,
  successors: Successors,
) {
  let newest = 0

  const askSession = (headers?: Record<string, string>) =>
    server.get<SessionReply>('/api/auth/user-session?project_id=tovin', { headers, ...inTime(ANSWER_WITHIN_MS) })

  async function askFor<Body>(username: string, isWanted: IsWanted, ask: () => Promise<Reply<Body>>) {
    const attempt = ++newest
    if (username !== plainName(users.pageOwner.username)) await successors.letFinish()
    if (!isWanted()) return unasked
    const reply = await ask()
    // Without an answer, the server may have let him in all the same: it is his again whose page this is.
    const isStillMeant = () => attempt === newest && users.isOwnPage()
    if (!reply.status || !isWanted()) void untilAnswered(askSession, { isStillMeant })
    return reply
  }

  return {
    signIn: (username: string, pin: string, isWanted: IsWanted) =>
      askFor(username, isWanted, () => {
        const form = { username, pin, project_id: 'tovin', device_id: access.deviceId.value }
        return server.post<LoginReply>('/api/auth/user-login', form, inTime(ANSWER_WITHIN_MS))
      }),
    /** Takes up the sign-in that an enrolment holds. */
    resume: (username: string, token: string, isWanted: IsWanted) =>
      askFor(username, isWanted, () => askSession({ 'x-user-token': token })),
  }
}

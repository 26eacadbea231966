import { computed, ref, type Ref } from 'vue'
import { failureText, type FailureWords } from '@/platform/requests/failures'
import { orderFailureText } from '@/platform/requests/orderFailure'
import type { Method, Reply } from '@/platform/server'
import type { Question } from '@/ui/layers/questions'
import type { Workspace } from '@/workspace'

const LIMIT_MS = 60_000

/** Whom every service needs: the server that keeps it, the two ways to speak with the owner, and where he is. */
export type ServiceNeighbours = Pick<Workspace, 'connections' | 'menus' | 'questions' | 'screens' | 'server' | 'toast'>

/** What a service answers to most orders. */
export interface OrderReply {
  ok?: boolean
  success?: boolean
  message?: string
  detail?: string
  error?: string
}

/**
 * Something that the owner can have done at an outside service: what is sent, how one sees that it worked, and what is
 * told and read again then. `createAction` makes it a function with its busy flag; a section calls that.
 */
export interface ServiceAction<Input, Body extends object> {
  address: string | ((input: Input) => string)
  /** POST, unless something else is said. */
  method?: Method
  body?: object | ((input: Input) => object)
  /** What the input lacks: then nothing is sent. A text is told like a failure, `true` says nothing. */
  lacks?: (input: Input) => string | boolean
  /** Asked before anything is sent. */
  asks?: Question | ((input: Input) => Question)
  /** Otherwise `reply.ok`. */
  succeeded?: (reply: Reply<Body>) => boolean
  /** Which fields of the answer say why not, the first that is filled. Otherwise `detail`, `message`, `error`. */
  reason?: (keyof OrderReply)[]
  /** A refusal that is no JSON may be the reason itself, unless it is a web page or nothing at all. */
  takesPlainText?: boolean
  /** It may be confirmed without a word. */
  takesNothing?: boolean
  /** Told afterwards; nothing is told without it. */
  done?: string | ((body: Body | null, input: Input) => string)
  /** Told when it failed. Only what shows each answer by itself does without. */
  failed?: FailureWords
  /** Failures stand in this line, which each start empties, and not in a toast; unless the owner has gone elsewhere. */
  error?: Ref<string>
  /** The line is in a window or a drawer: whether that is still open. */
  isOnShow?: (input: Input) => boolean
  /** Hears every answer, also a refusal; null when none came. */
  heard?: (body: Body | null, input: Input) => unknown
  /** What a success changes here, before it is told. */
  apply?: (body: Body, input: Input) => unknown
  /** Reads again what may have changed: also after a failure, for it may have been done all the same. */
  read?: () => unknown
  /** It is read before the success is told, not after. */
  readsFirst?: boolean
  /** In place of `read` where the answer to a success says itself how things stand. */
  readIfFailed?: () => unknown
  /** What it is done to: each thing has its own turn. Otherwise the action runs once at a time. */
  concerns?: (input: Input) => string
  /** When it stops waiting for an answer, in milliseconds. */
  limit?: number
}

/** Success must be said: `ok: true`. */
export const saysOk = ({ ok, body }: Reply<OrderReply>) => ok && body?.ok === true
/** The same with `success: true`. */
export const saysSuccess = ({ ok, body }: Reply<OrderReply>) => ok && body?.success === true
/** Only the status counts, whatever the answer says. */
export const byStatus = ({ status }: Reply) => status >= 200 && status < 300

export function createAction<Input = void, Body extends object = OrderReply>(
  workspace: ServiceNeighbours,
  action: ServiceAction<Input, Body>,
) {
  const { error, failed, method = 'POST', limit = LIMIT_MS } = action
  /** Several things may have their turn at once. */
  const busyWith = ref<string[]>([])

  /** Each opening of the tab folds its sections. */
  function whereabouts() {
    const { connections, menus, screens } = workspace
    return [screens.activeMainScreen, menus.settingsActiveTab, connections.connectionsTabOpenings]
      .map(({ value }) => value)
      .join()
  }

  const tellFailure = (text: string, isInSight = true) => {
    if (error && isInSight) error.value = text
    else workspace.toast.showGuideToast(text, 'Uyarı', '⚠️')
  }

  /** Answers whether it was done. While it is under way, a second call does nothing. */
  async function run(input: Input): Promise<boolean> {
    const concerned = action.concerns?.(input) ?? ''
    if (busyWith.value.includes(concerned)) return false
    busyWith.value.push(concerned)
    try {
      return await perform(input)
    } finally {
      busyWith.value = busyWith.value.filter((one) => one !== concerned)
    }
  }

  async function perform(input: Input): Promise<boolean> {
    const lack = action.lacks?.(input)
    if (lack) {
      if (lack !== true) tellFailure(lack)
      return false
    }
    if (action.asks && !(await workspace.questions.ask(valueOf(action.asks, input)))) return false
    if (error) error.value = ''
    const place = whereabouts()

    const signal = AbortSignal.timeout(limit)
    const json = action.body && valueOf(action.body, input)
    const address = valueOf(action.address, input)
    const read = (response: Response) => readBody(response, action) as Promise<Body>
    const reply = await workspace.server.request<Body>(method, address, { json, signal }, read)
    action.heard?.(reply.body, input)
    if (!(action.succeeded ?? (({ ok }) => ok))(reply)) {
      const told = withReason(reply, action.reason)
      if (failed) {
        const text = (method === 'GET' ? failureText : orderFailureText)(told, failed)
        tellFailure(text, place === whereabouts() && (action.isOnShow?.(input) ?? true))
      }
      void (action.readIfFailed ?? action.read)?.()
      return false
    }

    if (reply.body) await action.apply?.(reply.body, input)
    if (action.readsFirst) await action.read?.()
    const done = typeof action.done === 'function' ? action.done(reply.body, input) : action.done
    if (done) workspace.toast.showGuideToast(done)
    if (!action.readsFirst) void action.read?.()
    return true
  }

  return { run, isBusy: computed(() => busyWith.value.length > 0), busyWith }
}

const valueOf = <Value, Input>(value: Value | ((input: Input) => Value), input: Input): Value =>
  typeof value === 'function' ? (value as (input: Input) => Value)(input) : value

async function readBody(
  response: Response,
  { takesNothing, takesPlainText }: { takesNothing?: boolean; takesPlainText?: boolean },
): Promise<object> {
  const text = (await response.text()).trim()
  if (!text && takesNothing) return {}
  try {
    return Object(JSON.parse(text))
  } catch (unreadable) {
    // A web page is a gateway's, which says nothing about the order.
    if (response.ok || !takesPlainText || text.startsWith('<')) throw unreadable
    return { detail: text || 'Sunucudan geçersiz yanıt alındı.' }
  }
}

function withReason(reply: Reply, fields?: (keyof OrderReply)[]): Reply {
  if (!fields) return reply
  const body = (reply.body ?? {}) as OrderReply
  const detail = fields.map((field) => body[field]).find((text) => typeof text === 'string' && text) ?? reply.detail
  return { ...reply, detail: String(detail) }
}

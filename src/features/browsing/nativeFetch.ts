import type { ChatEventOf } from '@/wire/events'
import type { Fetched } from './contract'
import { messageOf } from './failure'

const SHELL_PATIENCE_MS = 23_000

/** What the Android shell says about a page that it was asked for. */
interface NativeFetchResult {
  ok?: boolean
  status?: number
  body?: string
  error?: string
}

type Answer = (result: NativeFetchResult) => void

/** The fetches that the shell has not answered yet, by the request that wants them. */
const waiting = new Map<string, Answer>()

/** Reads a page with the phone's own client, which no cross-origin rule binds. Brings nothing without the shell. */
export async function fetchThroughShell(task: ChatEventOf<'client_browser_task'>): Promise<Fetched> {
  try {
    const { ok, status, body, error } = await askShell(task)
    if (body) return { html: body, failure: ok === false ? `Native HTTP ${status}` : '' }
    return { html: '', failure: error ? `Native Error: ${error}` : '' }
  } catch (error) {
    return { html: '', failure: `NATIVE_BRIDGE_ERR: ${messageOf(error) || 'Failed'}` }
  }
}

function askShell({ request_id, url, headers }: ChatEventOf<'client_browser_task'>) {
  const bridge = window.TovinUpdater
  const headersJson = headers ? JSON.stringify(headers) : ''
  if (bridge?.fetchUrlNativeAsync) {
    const result = answerTo(request_id)
    bridge.fetchUrlNativeAsync(request_id, url, headersJson)
    return result
  }
  return parse(bridge?.fetchUrlNative?.(url, headersJson))
}

function answerTo(requestId: string): Promise<NativeFetchResult> {
  window.onTovinNativeFetchResult = hearShell
  return new Promise((resolve) => {
    const timer = setTimeout(() => {
      if (waiting.get(requestId) === answer) waiting.delete(requestId)
      resolve({ ok: false, error: 'Native async fetch timeout' })
    }, SHELL_PATIENCE_MS)
    const answer: Answer = (result) => {
      clearTimeout(timer)
      resolve(result)
    }
    waiting.set(requestId, answer)
  })
}

function hearShell(requestId: string, resultJson: string) {
  const answer = waiting.get(requestId)
  waiting.delete(requestId)
  if (!answer) return
  try {
    answer(parse(resultJson))
  } catch {
    answer({ ok: false, error: 'Invalid native JSON' })
  }
}

const parse = (json: string | undefined): NativeFetchResult => JSON.parse(json || '{}') ?? {}

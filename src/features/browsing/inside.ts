import { safeWebHref } from '@/platform/addresses'
import type { Network } from '@/platform/server'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import { messageOf } from './failure'
import type { BrowserFetchResult, Fetched, FetchMethod } from './contract'
import { loadInHiddenFrame } from './hiddenFrame'
import { runIsolated } from './isolatedScript'
import { fetchThroughShell } from './nativeFetch'
import { readPage } from './pageContent'

const RAW_HTML_LENGTH = 250_000

type Task = ChatEventOf<'client_browser_task'>

/** Fetches a page for an agent, with the means of this device. */
export function createBrowserTasks(workspace: Pick<Workspace, 'delivery'>, network: Pick<Network, 'fetch'>) {
  async function run(task: Task) {
    const response = { action: 'client_browser_response', request_id: task.request_id } as const
    const { sendChatAction } = workspace.delivery
    try {
      if (!safeWebHref(task.url)) throw new Error('Only http and https pages can be fetched')
      const data = await visit(task)
      sendChatAction({ ...response, ok: data.html_len > 0, data })
    } catch (error) {
      sendChatAction({ ...response, ok: false, error: messageOf(error) || 'Client browser task failed' })
    }
  }

  async function visit(task: Task): Promise<BrowserFetchResult> {
    const { url, script } = task
    const { html, failure, method } = await fetchPage(task)
    const page = readPage(html)
    return {
      ...page,
      url,
      text: page.text || (failure && `[Client Note]: ${failure}`),
      html_len: html.length,
      raw_html: html.slice(0, RAW_HTML_LENGTH),
      fetch_method: method,
      script_result: script ? await runIsolated(script, { url, html, text: page.text }) : null,
      client_user_agent: navigator.userAgent,
      fetched_at: new Date().toISOString(),
    }
  }

  /** The phone's own client reaches every page, the browser only those that allow it, a frame at last our own. */
  async function fetchPage(task: Task): Promise<Fetched & { method: FetchMethod }> {
    const native = await fetchThroughShell(task)
    if (native.html) return { ...native, method: 'android_native_http' }
    const direct = await fetchAcrossOrigins(task.url, native.failure)
    const needsFrame = !direct.html && (direct.failure || actionOf(task) === 'render')
    if (!needsFrame) return { ...direct, method: 'web_cors_fetch' }
    return { html: await loadInHiddenFrame(task.url, task.timeout), failure: direct.failure, method: 'browser_fetch' }
  }

  async function fetchAcrossOrigins(url: string, earlier: string): Promise<Fetched> {
    try {
      const reply = await network.fetch(url, { mode: 'cors', credentials: 'omit' })
      return reply.ok
        ? { html: await reply.text(), failure: '' }
        : { html: '', failure: `HTTP ${reply.status}: ${reply.statusText}` }
    } catch (error) {
      const failure = `CORS_RESTRICTED: ${messageOf(error) || 'Blocked'}`
      return { html: '', failure: earlier ? `${earlier} | ${failure}` : failure }
    }
  }

  return run
}

const actionOf = ({ action, browser_action }: Task) => action || browser_action || 'fetch_page'

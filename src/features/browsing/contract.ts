import type { ChatEventOf } from '@/wire/events'

/** Reads web pages for the agents, from this device and its network. */
export interface Browsing {
  /** Fetches a page by the best means that there are, and answers on the chat socket. Never rejects. */
  runClientBrowserTask(task: ChatEventOf<'client_browser_task'>): Promise<void>
}

/** What the server gets of a page. */
export interface BrowserFetchResult extends PageContent {
  url: string
  /** In characters, as all lengths here. */
  html_len: number
  raw_html: string
  fetch_method: FetchMethod
  /** What the script returned, or a record with its `script_error`. */
  script_result: unknown
  client_user_agent: string
  fetched_at: string
}

export type FetchMethod = 'android_native_http' | 'web_cors_fetch' | 'browser_fetch'

export interface PageContent {
  title: string
  description: string
  text: string
  images: { src: string; alt: string }[]
  links: { href: string; text: string }[]
}

/** What one means of fetching has brought: the page, or why there is none. Both are empty when there was nothing. */
export interface Fetched {
  html: string
  failure: string
}

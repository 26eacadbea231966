import type { ChatEventOf } from '@/wire/events'

/** Reads web pages for the agents, from this device and its network. */
export interface Browsing {
  /** Fetches a page by the best means that there are, and answers on the chat socket. Never rejects. */
  runClientBrowserTask(task: ChatEventOf<'client_browser_task'>): Promise<void>
}

import { localStore } from '@/platform/storage'
import { isPartOf, type KeptDraft } from './keptPrompts'

const key = 'tovin_sent_drafts'
/** As many as are sent while a tab in the background sleeps. */
const REMEMBERED = 20
/** Enough to know a text again. The device keeps all its texts in a few megabytes. */
const BEGINNING = 2000

/** What has left a field, as another tab needs to know it. */
export interface SentDraft {
  text: string
  length: number
  files: string[]
  reply?: string
  at: number
  /** When the page began that has sent it: no two begin at the same moment. */
  page: number
}

function readSent() {
  const list = localStore.readJson<SentDraft[]>(key)
  return Array.isArray(list) ? list.filter((sent) => typeof sent?.text === 'string' && Array.isArray(sent.files)) : []
}

/** Lets the other tabs of this device know what has left the field. */
export function tellSent({ text, attachments, reply }: KeptDraft) {
  const sent: SentDraft = {
    text: text.slice(0, BEGINNING),
    length: text.length,
    files: attachments.map(({ url }) => url),
    reply: reply?.id,
    at: Date.now(),
    page: performance.timeOrigin,
  }
  localStore.writeJson(key, [...readSent(), sent].slice(-REMEMBERED))
}

/** Hears of all that other tabs send, also of what they have sent since this page began or while it slept. */
export function whenOthersSend(hear: (sent: SentDraft) => void) {
  const began = performance.timeOrigin
  let heardUntil = began
  function hearNews() {
    for (const sent of readSent()) {
      if (sent.page === began || sent.at <= heardUntil) continue
      heardUntil = sent.at
      hear(sent)
    }
  }
  addEventListener('storage', (event) => event.key === key && hearNews())
  hearNews()
}

/** What is left of a copy. The other tab may have written on behind the words that stand here. */
export function withoutSent<Held extends KeptDraft>(sent: SentDraft, { text, attachments, reply }: Held) {
  const isSent =
    (text.length <= sent.length && sent.text.startsWith(text.slice(0, BEGINNING))) || isPartOf(sent.text, text)
  return {
    text: isSent ? '' : text,
    attachments: attachments.filter(({ url }) => !sent.files.includes(url)),
    reply: reply?.id === sent.reply ? null : reply,
  }
}

import type { Workspace } from '@/workspace'
import type { Prompt } from '../contract'
import type { Edit } from '../editing/openEdit'
import type { Draft } from '../field/draft'
import { isPartOf, type KeptDraft, type SentDraft, sentDrafts, sentDraftsKey, tellSent } from './keptPrompts'

/** As many as are sent while a tab in the background sleeps. */
const REMEMBERED = 20

type Neighbours = Pick<Workspace, 'attachments' | 'replies' | 'snapshot' | 'voice'>

/**
 * All tabs of a device begin with the same draft. What one of them sends leaves the others, too: they would store it
 * again, and it would come back as if nobody had sent it.
 */
export function createOtherTabs(workspace: Neighbours, draft: Draft, openEdit: () => Edit | null) {
  const heard = new Set<string>()
  addEventListener('storage', ({ key }) => key === sentDraftsKey && hearWhatWasSent())
  sentDrafts.remove(...sentDrafts.read().slice(0, -REMEMBERED))
  hearWhatWasSent()

  /** Some may have been sent since this page began, and before this code was there; or while it slept. */
  function hearWhatWasSent() {
    const news = sentDrafts.read().filter((sent) => !heard.has(sent))
    for (const text of news) {
      heard.add(text)
      const sent: SentDraft = JSON.parse(text)
      const began = performance.timeOrigin
      if (sent.at < began || sent.page === began) continue
      const edit = openEdit()
      if (edit) letGoBehind(edit, sent)
      else letGo(sent)
    }
  }

  function letGoBehind({ aside, forgetAside }: Edit, sent: KeptDraft) {
    Object.assign(aside, without(sent, aside))
    if (!aside.text && !aside.attachments.length) forgetAside()
  }

  function letGo(sent: KeptDraft) {
    const { attachments, replies, snapshot, voice } = workspace
    const { attachedFiles } = attachments
    const reply = replies.replyingToMessage.value
    const text = draft.readDraft()
    const left = without(sent, { text, attachments: attachedFiles.value, reply })
    if (left.attachments.length < attachedFiles.value.length) attachedFiles.value = left.attachments
    if (reply && !left.reply) snapshot.clearComposerReplyDraft()
    // Its stored copy went with the one that was sent.
    if (left.text) return draft.store(left.text)
    // The stored copy is somebody else's.
    if (!text) return
    if (voice.voiceDraftCardOpen.value) voice.closeVoiceDraft()
    draft.setDraft('')
  }

  return {
    letOtherTabsGo: ({ text, attachments = [], replyTo = null }: Prompt) =>
      tellSent({ text, attachments, reply: replyTo }),
  }
}

/** The other tab may have written on behind the words that stand here. */
function without<Held extends KeptDraft>(sent: KeptDraft, { text, attachments, reply }: Held) {
  const isSent = sent.text.startsWith(text) || isPartOf(sent.text, text)
  return {
    text: isSent ? '' : text,
    attachments: attachments.filter(({ url }) => !sent.attachments.some((file) => file.url === url)),
    reply: reply?.id === sent.reply?.id ? null : reply,
  }
}

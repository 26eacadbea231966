import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Prompt } from '../contract'
import type { Edit } from '../editing/openEdit'
import type { Draft } from '../field/draft'
import { isPartOf, type KeptDraft, lastSentKey, type SentDraft, tellSent } from './keptPrompts'

type Neighbours = Pick<Workspace, 'attachments' | 'replies' | 'snapshot' | 'voice'>

/**
 * All tabs of a device begin with the same draft. What one of them sends leaves the others, too: they would store it
 * again, and it would come back as if nobody had sent it.
 */
export function createOtherTabs(workspace: Neighbours, draft: Draft, openEdit: () => Edit | null) {
  addEventListener('storage', ({ key }) => key === lastSentKey && hearWhatWasSent())
  hearWhatWasSent()

  /** It may have been sent since this page began, and before this code was there. */
  function hearWhatWasSent() {
    const sent = localStore.readJson<SentDraft>(lastSentKey)
    const began = performance.timeOrigin
    if (!sent || sent.at < began || sent.page === began) return
    const edit = openEdit()
    if (edit) letGoBehind(edit, sent)
    else letGo(sent)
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
    if (text && voice.voiceDraftCardOpen.value) voice.closeVoiceDraft()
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

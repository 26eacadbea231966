import type { Workspace } from '@/workspace'
import type { Prompt } from '../contract'
import type { Edit } from '../editing/openEdit'
import type { Draft } from '../field/draft'
import { type SentDraft, tellSent, whenOthersSend, withoutSent } from './sentDrafts'

type Neighbours = Pick<Workspace, 'attachments' | 'replies' | 'snapshot' | 'voice'>

/**
 * All tabs of a device begin with the same draft. What one of them sends leaves the others, too: they would store it
 * again, and it would come back as if nobody had sent it.
 */
export function createOtherTabs(workspace: Neighbours, draft: Draft, openEdit: () => Edit | null) {
  whenOthersSend((sent) => {
    const edit = openEdit()
    if (!edit) return letGo(sent)
    const { aside } = edit
    Object.assign(aside, withoutSent(sent, aside))
    if (!aside.text && !aside.attachments.length) edit.forgetAside()
  })

  function letGo(sent: SentDraft) {
    const { attachments, replies, snapshot, voice } = workspace
    const { attachedFiles } = attachments
    const reply = replies.replyingToMessage.value
    const text = draft.readDraft()
    const left = withoutSent(sent, { text, attachments: attachedFiles.value, reply })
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

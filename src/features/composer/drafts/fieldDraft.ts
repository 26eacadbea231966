import { type Ref, watch } from 'vue'
import { tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Draft, DraftContent } from '../contract'
import type { Drafts } from './drafts'

type Neighbours = Pick<Workspace, 'attachments' | 'replies' | 'snapshot' | 'voice'>

/** The record in the field, by which a tab finds its own again after a reload. */
const ownKey = 'tovin_draft'

export type FieldDraft = ReturnType<typeof createFieldDraft>

/** The record of what stands in the composer: it follows every letter, file and quote. */
export function createFieldDraft(
  workspace: Neighbours,
  drafts: Drafts,
  field: { inputPrompt: Readonly<Ref<string>>; setDraft(text: string): void },
) {
  let current: Draft | null = null

  const content = (): DraftContent => ({
    text: field.inputPrompt.value,
    attachments: workspace.attachments.attachedFiles.value,
    reply: workspace.replies.replyingToMessage.value,
  })

  function point(draft: Draft | null) {
    current = draft
    if (!draft) return tabStore.remove(ownKey)
    tabStore.write(ownKey, draft.id)
    drafts.lookAfter(draft.id)
  }

  function follow() {
    const now = content()
    // An edit without words is still one.
    if (!isBlank(now) || current?.edits)
      point(drafts.save({ ...(current ?? drafts.begin(workspace.voice.voiceDraftMark())), ...now }))
    else if (current) {
      void drafts.letGo(current.id)
      point(null)
    }
  }

  /** Its words stand in the field already, or are put there. */
  function show(draft: Draft | null) {
    point(draft)
    field.setDraft(draft?.text ?? '')
    workspace.attachments.attachedFiles.value = draft?.attachments ?? []
    workspace.replies.replyingToMessage.value = draft?.reply ?? null
  }

  /** Answers what the field begins with: of this tab before a reload, or of one that has ended or shows it, too. */
  function start(): Draft | null {
    const now = content()
    const own = drafts.find(tabStore.read(ownKey))
    // A new tab begins with what another one shows: until one of them goes on, it is the same prompt.
    const known = own ?? (isBlank(now) ? null : drafts.findAlike(now))
    // The words of an edit come back with the prompt that they are for.
    if (known?.edits) show(null)
    else if (own) show(own)
    else if (known) point(known)
    else follow()
    const { attachments, replies } = workspace
    watch([field.inputPrompt, attachments.attachedFiles, replies.replyingToMessage], follow, { deep: true })
    drafts.whenWritten((id, sentWords) => {
      if (current?.id !== id) return
      if (sentWords === undefined && (drafts.find(id)?.version ?? 0) >= current.version) return
      // The other tab has not read what stands here now, or the device had no room for it: it is stored once more.
      if (!sentWords?.includes(field.inputPrompt.value.trim())) return follow()
      point(null)
      workspace.snapshot.clearComposerReplyDraft()
      if (workspace.voice.voiceDraftCardOpen.value) workspace.voice.closeVoiceDraft()
      show(null)
    })
    return known
  }

  /** What another tab shows as well: until one of them goes on, it is the same prompt. */
  function showShared(text: string) {
    const shared = drafts.findAlike({ ...content(), text })
    if (shared && !shared.edits && !current) show(shared)
  }

  /** The composer is emptied or taken for something else. The record stays, and is the caller's. */
  function release(now: Partial<Draft> = {}): Draft | null {
    const left = { ...content(), ...now }
    const isNothing = isBlank(left)
    if (isNothing && current) void drafts.letGo(current.id)
    const released = isNothing ? null : drafts.save({ ...(current ?? drafts.begin()), ...left, edits: undefined })
    point(null)
    return released
  }

  /** What stands in the field are new words for a prompt that has its place. */
  function mark(edits: Draft['edits']) {
    current = { ...(current ?? drafts.begin()), edits }
    follow()
  }

  return { start, release, show, showShared, mark }
}

const isBlank = ({ text, attachments }: DraftContent) => !text.trim() && !attachments.length

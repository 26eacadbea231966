import { watch } from 'vue'
import { haveSameWords } from '@/text/prompts/envelope'
import type { Workspace } from '@/workspace'
import type { Draft, EditedPrompt } from '../contract'
import { type Drafts, isIn, isThere, read, whole, write } from './drafts'
import { findEdited } from './editedPrompt'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'documents' | 'queue' | 'toast'>

export const goneNotice = 'Düzenlediğiniz istem artık sırada değil. Yazdıklarınız duruyor.'

/** What pages that have ended left behind comes into their writer's field, and an edit that was open is opened again. */
export async function bringBackDrafts(workspace: Neighbours, drafts: Drafts, own: Draft | null) {
  const { composer, conversations, documents, queue, toast } = workspace
  const lost = own && !own.edits ? [...own.lostFiles] : []
  // The next reload has not cost them again.
  if (lost.length) write(read().map((draft) => (draft.id === own!.id ? { ...draft, lostFiles: [] } : draft)))

  for (const draft of await claimLeftBehind(drafts)) {
    if (draft.edits) whenItsConversationIsOpen(draft, draft.edits)
    // Without the file that it is about, it is another prompt.
    else if (draft.goal && isYoung(draft) && !draft.lostFiles.length) void sendOn(draft, draft.goal)
    else if (draft.question) void documents.takeBackQuestion(draft, isYoung(draft.question.asked ?? draft))
    else {
      if (composer.inputPrompt.value.trim() !== draft.text.trim()) returnToWriter(draft)
      drafts.forget(draft.id)
      lost.push(...draft.lostFiles)
    }
  }
  if (lost.length) toast.showGuideToast(lostNotice(lost), 'Dosya Ulaşmadı', '📎')

  /** Its sender had pressed already. */
  async function sendOn({ id, text, attachments, reply }: Draft, { rest, ...goal }: NonNullable<Draft['goal']>) {
    const prompt = { id, text, attachments, replyTo: reply, ...rest, goal, isInBackground: true }
    const { outcome, conversationId } = await composer.sendPrompt(prompt)
    if (outcome === 'refused') composer.returnToWriter({ ...prompt, conversationId })
  }

  function returnToWriter({ text, attachments, reply, conversationId, lostFiles }: Draft) {
    if (!text.trim() && !attachments.length) return
    const reason = lostFiles.length ? lostNotice(lostFiles) : ''
    composer.returnToWriter({ text, attachments, replyTo: reply, conversationId }, reason)
  }

  function whenItsConversationIsOpen(draft: Draft, { conversationId, ...prompt }: EditedPrompt) {
    const isOpen = () => conversations.loadedConversationId.value === conversations.currentIdOf(conversationId)
    const stop = watch(isOpen, (open) => open && openEdit(), { immediate: true })

    function openEdit() {
      queueMicrotask(() => stop())
      drafts.forget(draft.id)
      const card = findEdited(conversations.messages.value, prompt)
      if (card && !composer.editedPrompt.value) return composer.resumeEdit(card, draft.text, prompt.words)
      // They had arrived, and only the answer was lost.
      if (!card && conversations.messages.value.some(({ text }) => haveSameWords(text, draft.text))) return
      returnToWriter(draft)
      // It waited for its new words.
      void queue.changeInQueue(conversations.currentIdOf(conversationId), prompt.promptId, { is_editing: false })
      if (!card) toast.showGuideToast(goneNotice, '', '⚠️')
    }
  }
}

const lostNotice = (files: string[]) => `${files.join(', ')} sunucuya ulaşmadı. Yeniden ekleyebilirsiniz.`

/** Those whose pages have ended, oldest first. */
async function claimLeftBehind({ claim, isOwn }: Drafts): Promise<Draft[]> {
  const left = read().filter((draft) => isThere(draft) && isOwn(draft))
  const isFree = await Promise.all(left.map(({ id }) => claim(id)))
  const free = left.filter((_, index) => isFree[index]).map(({ id }) => id)
  const list = read()
  const taken = list.filter((draft) => free.includes(draft.id) && isThere(draft))
  // A page may have ended before it let go of what it had written on under another id.
  const outgrown = taken.filter((draft) => list.some((newer) => isIn(newer, draft)))
  write(list.filter((draft) => !outgrown.includes(draft)))
  return taken.filter((draft) => !outgrown.includes(draft)).map(whole)
}

const SENDS_WITHIN_MS = 15 * 60_000

/** After so long nobody expects a prompt to leave by itself any more. */
const isYoung = ({ id }: Pick<Draft, 'id'>) => Date.now() - Number(id.split('_')[0]) < SENDS_WITHIN_MS

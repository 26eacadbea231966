import { watch } from 'vue'
import { localStore } from '@/platform/storage'
import { bearsId, isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import { storedFiles, storedReply, storedText } from '@/wire/storedPrompts'
import type { Workspace } from '@/workspace'
import type { Draft, Drafts } from './drafts'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'queue' | 'toast'>

export const goneNotice = 'Düzenlediğiniz istem artık sırada değil. Yazdıklarınız duruyor.'

/** What pages that have ended left behind comes into the field, and an edit that was open is opened again. */
export async function restoreLeftBehind(workspace: Neighbours, drafts: Drafts) {
  const { composer, conversations, queue, toast } = workspace
  const lost: string[] = []

  for (const draft of [...(await drafts.claimLeftBehind()), ...keptByOlderPages()]) {
    if (draft.edits) whenItsConversationIsOpen(draft, draft.edits)
    else if (draft.goal && isYoung(draft)) void sendOn(draft, draft.goal)
    else {
      drafts.forget(draft.id)
      if (composer.inputPrompt.value.trim() !== draft.text.trim()) returnToWriter(draft)
      lost.push(...draft.lostFiles)
    }
  }
  tellWhatOlderPagesDidNot()
  const lostNotice = `${lost.join(', ')} sunucuya ulaşmadı. Yeniden ekleyebilirsiniz.`
  if (lost.length) toast.showGuideToast(lostNotice, 'Dosya Ulaşmadı', '📎')

  /** Pages before this one kept what the server had not heard of started and removed prompts in two other places. */
  function tellWhatOlderPagesDidNot() {
    const removed = localStore.readJson<string[]>('tovin_untold_removals') ?? []
    const edits = localStore.readJson<{ conversationId: string; item: QueueItem }[]>('tovin_late_prompt_edits') ?? []
    localStore.remove('tovin_untold_removals', 'tovin_late_prompt_edits')
    const openId = conversations.activeConversationId.value
    for (const id of removed) if (openId) void queue.withdrawFromQueue(openId, id)
    for (const { conversationId, item } of edits) void queue.changeInQueue(conversationId, item.id, item)
  }

  /** Its sender had pressed already. */
  async function sendOn({ id, text, attachments, reply }: Draft, { rest, ...goal }: NonNullable<Draft['goal']>) {
    const prompt = { id, text, attachments, replyTo: reply, ...rest, goal, isInBackground: true }
    const { outcome } = await composer.sendPrompt(prompt)
    if (outcome === 'refused') composer.returnToWriter(prompt)
  }

  function returnToWriter({ text, attachments, reply }: Draft) {
    composer.returnToWriter({ text, attachments, replyTo: reply })
  }

  function whenItsConversationIsOpen(draft: Draft, { conversationId, ...prompt }: NonNullable<Draft['edits']>) {
    const isOpen = () => conversations.loadedConversationId.value === conversations.currentIdOf(conversationId)
    const stop = watch(isOpen, (open) => open && openEdit(), { immediate: true })

    function openEdit() {
      queueMicrotask(() => stop())
      drafts.forget(draft.id)
      const card = promptOf(prompt, conversations.messages.value)
      if (card && !composer.editedPrompt.value) return composer.resumeEdit(card, draft.text, prompt.words)
      // They had arrived, and only the answer was lost.
      if (!card && conversations.messages.value.some(({ text }) => text.trim() === draft.text.trim())) return
      returnToWriter(draft)
      // It waited for its new words.
      void queue.changeInQueue(conversations.currentIdOf(conversationId), prompt.promptId, { is_editing: false })
      if (!card) toast.showGuideToast(goneNotice)
    }
  }
}

const SENDS_WITHIN_MS = 15 * 60_000

/** After so long nobody expects a prompt to leave by itself any more. */
const isYoung = ({ id }: Draft) => Date.now() - Number(id.split('_')[0]) < SENDS_WITHIN_MS

/** A sent prompt has another id in the stored transcript. */
const promptOf = ({ promptId, words }: { promptId: string; words: string }, cards: readonly ChatMessage[]) =>
  cards.find((card) => isPrompt(card) && bearsId(card, promptId)) ??
  cards.findLast((card) => isPrompt(card) && card.text.trim() === words.trim())

/** Pages before this one kept such drafts in other places. */
function keptByOlderPages(): Draft[] {
  const keys = localStore.keys('tovin_kept_prompt_').toSorted()
  const kept = keys.map((key) => localStore.readJson<Partial<Draft>>(key) ?? {})
  const returned = localStore.readJson<string[]>('tovin_returned_texts')
  localStore.remove(...keys, 'tovin_returned_texts', 'tovin_sent_drafts')
  const texts = Array.isArray(returned) ? returned.map((text) => ({ text }) as Partial<Draft>) : []
  return [...kept, ...texts].map(({ text, attachments, reply }, index) => ({
    id: `older_${index}`,
    version: 0,
    text: storedText(text),
    attachments: storedFiles(attachments),
    reply: storedReply(reply),
    lostFiles: [],
  }))
}

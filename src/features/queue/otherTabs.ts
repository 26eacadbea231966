import { placeOf } from '@/platform/places'
import { bearsId } from '@/wire/cards'
import type { Workspace } from '@/workspace'
import type { QueueList } from './lists/queueList'
import { storedQueues } from './lists/storedQueues'

/**
 * The server tells the other devices how a queue has changed, but not this one's other tabs. They read it in the copy
 * that all tabs share, and hear from each other what has gone.
 */
export function followOtherTabs(workspace: Pick<Workspace, 'composer' | 'conversations'>, list: QueueList) {
  const { items, owner, removed, removals } = list

  removals.onmessage = ({ data: ids }: MessageEvent<string[]>) => {
    for (const id of ids) removed.add(id)
    items.value = items.value.filter(({ id }) => !ids.includes(id))
    list.removeCards(ids)
  }

  addEventListener('storage', ({ key }) => {
    if (owner.value && key === placeOf(storedQueues.keyOf(owner.value))) showWhatTheyWrote(owner.value)
  })
  addEventListener('pagehide', list.keepShown)
  // They may have written before this code was there.
  if (owner.value) showWhatTheyWrote(owner.value)

  /** Writes nothing: two tabs would answer each other for ever. */
  function showWhatTheyWrote(conversationId: string) {
    items.value = list.listOf(conversationId)
    const { addCard, messages } = workspace.conversations
    for (const card of list.queuedCards()) {
      const shown = messages.value.find((one) => bearsId(one, card.id))
      if (!shown) addCard(card)
      else if (shown.isQueued && workspace.composer.editingQueuedMessage.value?.id !== card.id) {
        const { text, attachments, _isEdited, _isVoiceTranscribing } = card
        Object.assign(shown, { text, attachments, _isEdited, _isVoiceTranscribing })
      }
    }
  }
}

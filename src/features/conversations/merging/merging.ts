import { computed, ref } from 'vue'
import { orderFailureText } from '@/platform/requests/orderFailure'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Merging } from '../contract'
import { mergedTopic } from './mergedTopic'
import { titleOfSeries } from '../topics/partNumbers'

interface Merged {
  target_conversation_id?: string
  conversation?: { id?: string; title?: string }
  total_turns?: number
}

/** Makes one conversation out of several. The user chooses them; the server merges. */
export function createMerging(workspace: Pick<Workspace, 'conversations' | 'server' | 'toast'>): Merging {
  const { isMergeMode } = workspace.conversations
  const chosen = ref<string[]>([])
  const isMergingConversations = ref(false)
  const listed = () => workspace.conversations.conversations.value
  /** Somebody else may have deleted or merged one meanwhile. */
  const selected = computed(() => {
    const byId = new Map(listed().map((one) => [one.id, one]))
    return chosen.value.flatMap((id) => byId.get(id) ?? [])
  })
  const selectedMergeConvIds = computed(() => selected.value.map(({ id }) => id))
  const mergeCustomTitle = computed(() => mergedTopic(selected.value.map(({ title }) => title)))

  const isConvSelectedForMerge = (id: string) => selectedMergeConvIds.value.includes(id)
  const countSelected = (group: Conversation[]) =>
    isMergeMode.value ? group.filter(({ id }) => isConvSelectedForMerge(id)).length : 0

  function setMergeMode(isOn: boolean, ids: string[] = []) {
    isMergeMode.value = isOn
    chosen.value = ids
  }

  function toggleSelectMergeConv(id: string) {
    chosen.value = isConvSelectedForMerge(id)
      ? selectedMergeConvIds.value.filter((one) => one !== id)
      : [...selectedMergeConvIds.value, id]
  }

  function getRelatedFamilyConvIds(conversation: Conversation | null): string[] {
    if (!conversation) return []
    const series = seriesOf(conversation)
    if (series.length < 2) return [conversation.id]
    return listed()
      .filter((one) => one.id === conversation.id || seriesOf(one) === series)
      .map(({ id }) => id)
  }

  function selectRelatedFamilyConvs(conversation: Conversation) {
    chosen.value = [...new Set([...selectedMergeConvIds.value, ...getRelatedFamilyConvIds(conversation)])]
  }

  async function mergeSelectedConversations() {
    const ids = selectedMergeConvIds.value
    if (ids.length < 2 || isMergingConversations.value) return
    const proposed = mergeCustomTitle.value.trim()
    const open = workspace.conversations.activeConversationId.value
    const mayOpen = workspace.conversations.mayTakeAlong(ids)
    isMergingConversations.value = true
    try {
      const reply = await workspace.server.post<Merged>('/api/conversations/merge', {
        conversation_ids: ids,
        target_conversation_id: open && ids.includes(open) ? open : null,
        new_title: null,
        delete_sources: true,
      })
      const failed = { otherwise: 'Sohbetler birleştirilemedi.', before: 'Birleştirme hatası: ' }
      if (!reply.ok) {
        void workspace.conversations.fetchConversations()
        return alert(orderFailureText(reply, failed))
      }
      const { body } = reply
      setMergeMode(false)
      await workspace.conversations.fetchConversations()
      const merged = body?.target_conversation_id || body?.conversation?.id
      if (merged && mayOpen()) await workspace.conversations.loadConversation(merged)
      const topic = body?.conversation?.title || proposed || 'Birleştirilmiş Sohbet'
      workspace.toast.showGuideToast(
        `🔗 ${ids.length} sohbet "${topic}" konusuyla birleştirildi (${body?.total_turns ?? 0} istem).`,
        'Sohbet Birleştirme',
      )
    } finally {
      isMergingConversations.value = false
    }
  }

  return {
    selectedMergeConvIds,
    mergeCustomTitle,
    isMergingConversations,
    selectedMergeTotalTurns: computed(() =>
      selected.value.reduce((sum, one) => sum + (one.msg_count || one.turn_count || 0), 0),
    ),
    selectedCrmMergeCount: computed(() => countSelected(workspace.conversations.crmContactConversations.value)),
    selectedVaultMergeCount: computed(() => countSelected(workspace.conversations.vaultConversations.value)),
    toggleMergeMode: () => setMergeMode(!isMergeMode.value),
    startMergeFromConv: (conversation) => conversation && setMergeMode(true, [conversation.id]),
    cancelMergeMode: () => setMergeMode(false),
    clearMergeSelection: () => void (chosen.value = []),
    isConvSelectedForMerge,
    toggleSelectMergeConv,
    getRelatedFamilyConvIds,
    selectRelatedFamilyConvs,
    mergeSelectedConversations,
  }
}

const seriesOf = ({ title = '' }: Conversation) => titleOfSeries(title).toLowerCase()

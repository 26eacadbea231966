import { computed, ref } from 'vue'
import { generateUUID } from '@/platform/ids'
import { notYet } from '@/platform/notYet'
import { localStore } from '@/platform/storage'
import type { ChatMessage, Conversation, ConversationDetail } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Conversations } from './contract'

export const untitled = 'Yeni Sohbet'

export function createTovinConversationsModule(workspace: Pick<Workspace, 'server'>): Conversations {
  const activeConversationId = ref<string | null>(null)
  const loadedConversationId = ref<string | null>(null)
  const activeConversationTitle = ref(untitled)
  const messages = ref<ChatMessage[]>([])
  const none = computed<Conversation[]>(() => [])
  const zero = computed(() => 0)

  async function loadConversation(id: string) {
    open(id)
    const { ok, body } = await workspace.server.get<ConversationDetail>(`/api/conversations/${encodeURIComponent(id)}`)
    const isStillOpen = activeConversationId.value === id
    if (!ok || !body || !isStillOpen) return false
    loadedConversationId.value = id
    activeConversationTitle.value = body.title || untitled
    messages.value = body.messages ?? []
    return true
  }

  function beginConversation() {
    const id = generateUUID()
    open(id)
    return id
  }

  function updateConversation(id: string, { title }: Partial<Conversation>) {
    if (id === activeConversationId.value && title) activeConversationTitle.value = title
  }

  function open(id: string) {
    activeConversationId.value = id
    localStore.write('tovin_active_conv_id', id)
  }

  return {
    activeConversationId,
    loadedConversationId,
    activeConversationTitle,
    activeConversationIsClosed: ref(false),
    activeConversationPendingClose: ref(false),
    isNewChatDraft: ref(false),
    messages,
    hasLoadFailed: ref(false),
    showConversation: notYet('showConversation'),
    beginConversation,
    adoptConversationId: notYet('adoptConversationId'),
    resetChatView: notYet('resetChatView'),
    loadConversation,

    conversations: ref<Conversation[]>([]),
    isMobileSidebarOpen: ref(false),
    fetchConversations: notYet('fetchConversations'),
    touchConversationPromptTime: notYet('touchConversationPromptTime'),
    sortConversationsByLastPrompt: notYet('sortConversationsByLastPrompt'),
    toggleMobileSidebar: notYet('toggleMobileSidebar'),
    updateConversation,
    applyClosing: notYet('applyClosing'),

    showRenameModal: ref(false),
    renamingConv: ref(null),
    renameInput: ref(''),
    showCloseConvModal: ref(false),
    convToClose: ref(null),
    startNewChat: notYet('startNewChat'),
    openRenameModal: notYet('openRenameModal'),
    openRenameModalCurrent: notYet('openRenameModalCurrent'),
    submitRename: notYet('submitRename'),
    confirmDeleteConv: notYet('confirmDeleteConv'),
    toggleCloseConv: notYet('toggleCloseConv'),
    toggleCloseCurrentConv: notYet('toggleCloseCurrentConv'),
    confirmCloseOnly: notYet('confirmCloseOnly'),
    confirmCloseAndStartNewSameName: notYet('confirmCloseAndStartNewSameName'),

    unreadConversations: ref({}),
    persistUnreadConvs: notYet('persistUnreadConvs'),
    isConvAlreadyReadLocally: notYet('isConvAlreadyReadLocally'),
    isConvUnread: notYet('isConvUnread'),
    getConvUnreadCount: notYet('getConvUnreadCount'),
    unreadConversationsCount: zero,
    markConversationRead: notYet('markConversationRead'),
    markConversationUnread: notYet('markConversationUnread'),
    clearConversationUnread: notYet('clearConversationUnread'),

    archiveConversations: none,
    crmContactConversations: none,
    vaultConversations: none,
    crmUnreadCount: zero,
    isConvCrmContactChat: notYet('isConvCrmContactChat'),
    isConvInVault: notYet('isConvInVault'),
    getVaultRemainingLabel: notYet('getVaultRemainingLabel'),
    recordLocalClosedAt: notYet('recordLocalClosedAt'),
    clearLocalClosedAt: notYet('clearLocalClosedAt'),
    getConvClosedAtSec: notYet('getConvClosedAtSec'),
    isCrmAccordionOpen: ref(true),
    isVaultAccordionOpen: ref(false),
    toggleCrmAccordion: notYet('toggleCrmAccordion'),
    persistLocalCrmAccordionState: notYet('persistLocalCrmAccordionState'),
    fetchSidebarUiState: notYet('fetchSidebarUiState'),

    activeNextPartNumber: ref(1),
    isRollingOverConversation: ref(false),
    isContinuingTopic: ref(false),
    activeConversationPartNumber: computed(() => null),
    nextConversationPartNumber: computed(() => 1),
    continueTopicConversation: notYet('continueTopicConversation'),
    rolloverToNewConversation: notYet('rolloverToNewConversation'),

    isMergeMode: ref(false),
    selectedMergeConvIds: ref([]),
    mergeCustomTitle: ref(''),
    isMergingConversations: ref(false),
    selectedMergeTotalTurns: zero,
    selectedCrmMergeCount: zero,
    selectedVaultMergeCount: zero,
    toggleMergeMode: notYet('toggleMergeMode'),
    startMergeFromConv: notYet('startMergeFromConv'),
    cancelMergeMode: notYet('cancelMergeMode'),
    clearMergeSelection: notYet('clearMergeSelection'),
    isConvSelectedForMerge: notYet('isConvSelectedForMerge'),
    toggleSelectMergeConv: notYet('toggleSelectMergeConv'),
    getRelatedFamilyConvIds: notYet('getRelatedFamilyConvIds'),
    selectRelatedFamilyConvs: notYet('selectRelatedFamilyConvs'),
    mergeSelectedConversations: notYet('mergeSelectedConversations'),

    isStatelessOrCatalogConv: notYet('isStatelessOrCatalogConv'),
    isMediaCatalogOnlyConv: notYet('isMediaCatalogOnlyConv'),
    resolveTargetMediaConversation: notYet('resolveTargetMediaConversation'),
    fetchTargetMediaConversation: notYet('fetchTargetMediaConversation'),
    resumeActiveConversation: notYet('resumeActiveConversation'),
  }
}

import { computed, ref } from 'vue'
import { notYet } from '@/platform/notYet'
import { plainTextHtml } from '@/text/html'
import type { Workspace } from '@/workspace'
import type { Transcript } from './contract'

export function createTovinTranscriptModule(workspace: Pick<Workspace, 'conversations'>): Transcript {
  return {
    visibleMessageLimit: ref(120),
    visibleMessages: computed(() => workspace.conversations.messages.value),
    hiddenMessagesCount: computed(() => 0),
    currentTurnCount: computed(() => 0),
    visiblePromptsCount: computed(() => 0),
    hiddenPromptsCount: computed(() => 0),
    loadOlderMessages: notYet('loadOlderMessages'),
    showAllMessages: notYet('showAllMessages'),
    revealMessage: notYet('revealMessage'),
    renderMarkdown: plainTextHtml,
    prepareMarkdown: async () => {},
    clearCache: () => {},
    getLiveActionHeader: notYet('getLiveActionHeader'),
    getLiveActionBadge: notYet('getLiveActionBadge'),
    getLiveActionDetail: notYet('getLiveActionDetail'),
    getToolCount: notYet('getToolCount'),
    getActiveToolDesc: notYet('getActiveToolDesc'),
    isMessageToolRunning: notYet('isMessageToolRunning'),
    getActiveToolName: notYet('getActiveToolName'),
    toggleMessageThought: notYet('toggleMessageThought'),
    scrollThoughtContainers: () => {},
    handleProseClick: notYet('handleProseClick'),
    startHoldToSend: notYet('startHoldToSend'),
    startHoldAction: notYet('startHoldAction'),
    cancelHoldAction: notYet('cancelHoldAction'),
    resolveHoldRecipient: notYet('resolveHoldRecipient'),
  }
}

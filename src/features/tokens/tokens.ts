import { ref } from 'vue'
import { notYet } from '@/platform/notYet'
import type { Tokens } from './contract'

export function createTovinTokensModule(): Tokens {
  return {
    topBadges: notYet('topBadges'),
    bottomBadges: notYet('bottomBadges'),
    liveClock: notYet('liveClock'),
    getPromptTokens: notYet('getPromptTokens'),
    getLinkedTovinMessage: notYet('getLinkedTovinMessage'),
    getLinkedUserPrompt: notYet('getLinkedUserPrompt'),
    isPromptActiveStreaming: notYet('isPromptActiveStreaming'),
    getPromptCompletedDuration: notYet('getPromptCompletedDuration'),
    getTovinMessageDuration: notYet('getTovinMessageDuration'),
    showTokenDetailModal: ref(false),
    selectedTokenDetail: ref(null),
    openTokenDetails: notYet('openTokenDetails'),
  }
}

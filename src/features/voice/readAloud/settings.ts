import { computed, ref } from 'vue'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'

export const speedKey = 'tovin_tts_speed'
export const autoKey = 'tovin_auto_tts'

/** What is being read, and how. */
export function readAloudCells(workspace: Pick<Workspace, 'conversations'>) {
  const ttsConversationId = ref<string | null>(null)
  return {
    ttsPlayingMsgId: ref<string | null>(null),
    ttsLoadingMsgId: ref<string | null>(null),
    ttsConversationId,
    isReadingHere: computed(() => {
      const { activeConversationId, currentIdOf } = workspace.conversations
      return currentIdOf(ttsConversationId.value ?? '') === (activeConversationId.value ?? '')
    }),
    ttsPaused: ref(false),
    ttsSpeed: ref(Number(localStore.read(speedKey)) || 1),
    autoTtsEnabled: ref(localStore.read(autoKey) === '1'),
  }
}

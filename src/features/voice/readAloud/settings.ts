import { ref } from 'vue'
import { localStore } from '@/platform/storage'

export const speedKey = 'tovin_tts_speed'
export const autoKey = 'tovin_auto_tts'

/** What is being read, and how. */
export const readAloudCells = () => ({
  ttsPlayingMsgId: ref<string | null>(null),
  ttsLoadingMsgId: ref<string | null>(null),
  ttsPaused: ref(false),
  ttsSpeed: ref(Number(localStore.read(speedKey)) || 1),
  autoTtsEnabled: ref(localStore.read(autoKey) === '1'),
})

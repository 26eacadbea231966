import { ref } from 'vue'
import type { ScreenId } from '@/features/screens/mainScreens'

const quietBars = [6, 10, 14, 8, 16, 12, 12, 16, 8, 14, 10, 6]

/** What the page shows of a recording, before there has been one and while it runs. */
export const createRecordingState = () => ({
  isVoiceRecording: ref(false),
  voiceBeganOn: ref<ScreenId>('chat'),
  isVoicePaused: ref(false),
  voiceRecordSec: ref(0),
  voiceIsRefining: ref(false),
  voiceWaveBars: ref(quietBars),
  voicePeakLevel: ref(0),
  orbSwipeOffsetX: ref(0),
  isVoiceProcessing: ref(false),
})

export type RecordingState = ReturnType<typeof createRecordingState>

import { ref } from 'vue'
import type { Workspace } from '@/workspace'
import type { Radar } from './contract'

interface Neighbours {
  composer: Pick<Workspace['composer'], 'inputPrompt' | 'adjustTextareaHeight' | 'focusChatInput'>
}

export function createTovinRadarModule(workspace: Neighbours): Radar {
  const showRadarModal = ref(false)

  function handleRadarSendToChat(payload?: { prompt?: string }) {
    showRadarModal.value = false
    if (!payload?.prompt) return
    const { composer } = workspace
    composer.inputPrompt.value = [composer.inputPrompt.value.trimEnd(), payload.prompt].filter(Boolean).join('\n\n')
    composer.adjustTextareaHeight()
    composer.focusChatInput()
  }

  return { showRadarModal, activeRadarInsight: ref(null), handleRadarSendToChat }
}

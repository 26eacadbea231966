import { ref } from 'vue'
import type { ToolCall } from '@/wire/tasks'
import type { TurnOnShow } from './contract'
import { createTurnTimer } from './turnTimer'

/** Whether the open conversation's turn runs, what it does at this moment, and for how long. Nobody else changes that. */
export function createTurnOnShow(isLineUp = () => true): TurnOnShow {
  const isGenerating = ref(false)
  const chatStatusText = ref('')
  const chatActiveTool = ref<ToolCall | null>(null)
  const { chatElapsedSec, startChatTimer, stopChatTimer } = createTurnTimer(isLineUp)

  const showTurn: TurnOnShow['showTurn'] = ({ startedAt, ...step } = {}) => {
    isGenerating.value = true
    startChatTimer(startedAt)
    showTurnStep(step)
  }

  const showTurnStep: TurnOnShow['showTurnStep'] = ({ status, tool }) => {
    if (status !== undefined) chatStatusText.value = status
    if (tool !== undefined) chatActiveTool.value = tool
  }

  function showNoTurn(why = '') {
    isGenerating.value = false
    stopChatTimer()
    showTurnStep({ status: why, tool: null })
  }

  return { isGenerating, chatStatusText, chatActiveTool, chatElapsedSec, showTurn, showTurnStep, showNoTurn }
}

import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { createTovinRadarModule } from './radar'

it('puts its prompt below what is written already', () => {
  const composer = { inputPrompt: ref('Yarım cümle\n'), adjustTextareaHeight: vi.fn(), focusChatInput: vi.fn() }
  const radar = createTovinRadarModule({ composer })
  radar.showRadarModal.value = true
  radar.handleRadarSendToChat({ prompt: 'Bunu incele' })
  expect([radar.showRadarModal.value, composer.inputPrompt.value]).toEqual([false, 'Yarım cümle\n\nBunu incele'])
})

import { expect, it } from 'vitest'
import { ref } from 'vue'
import { createTovinRadarModule } from './radar'

it('puts its prompt below what is written already', () => {
  const composer = { inputPrompt: ref('Yarım cümle\n') }
  const radar = createTovinRadarModule({ composer })
  radar.showRadarModal.value = true
  radar.handleRadarSendToChat({ prompt: 'Bunu incele' })
  expect([radar.showRadarModal.value, composer.inputPrompt.value]).toEqual([false, 'Yarım cümle\n\nBunu incele'])
})

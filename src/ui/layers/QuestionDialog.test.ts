// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { createApp, h, nextTick, shallowRef } from 'vue'
import { guideKeyboard } from '../keys/keyboardFocus'
import QuestionDialog from './QuestionDialog.vue'
import type { Question } from './questions'

it('lets no held key answer, and begins at the "no" where a yes can’t be taken back', async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  const question = shallowRef<Question | null>(null)
  const page = document.body.appendChild(document.createElement('div'))
  const app = createApp(() => h(QuestionDialog, { question: question.value }))
  app.mount(page)
  guideKeyboard()

  question.value = { title: 'Gönderilsin mi?', confirm: 'Gönder', isDangerous: true }
  await nextTick()
  await nextTick()
  expect(document.activeElement?.textContent?.trim()).toBe('Vazgeç')
  const held = new KeyboardEvent('keydown', { key: 'Enter', repeat: true, bubbles: true, cancelable: true })
  document.activeElement!.dispatchEvent(held)
  expect(held.defaultPrevented).toBe(true)

  app.unmount()
  vi.unstubAllGlobals()
})

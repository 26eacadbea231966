// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import SearchField from './SearchField.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function search(delay = 0) {
  const words = ref('')
  const around = vi.fn()
  document.body.innerHTML = '<main></main>'
  document.querySelector('main')!.addEventListener('keydown', around)
  const update = (value: string) => (words.value = value)
  createApp(() => h(SearchField, { modelValue: words.value, 'onUpdate:modelValue': update, delay })).mount('main')
  const field = document.querySelector('input')!
  const type = (text: string) => {
    field.value = text
    field.dispatchEvent(new Event('input'))
  }
  const press = (key: string) => field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  return { words, around, field, type, press }
}

it('asks when the typing rests, or at once on Enter', async () => {
  const { words, type, press } = search(300)
  type('re')
  await vi.advanceTimersByTimeAsync(200)
  type('repo')
  await vi.advanceTimersByTimeAsync(200)
  expect(words.value).toBe('')
  await vi.advanceTimersByTimeAsync(100)
  expect(words.value).toBe('repo')
  type('repolar')
  press('Enter')
  expect(words.value).toBe('repolar')
})

it('is emptied by Escape, which closes what lies around it only once it is empty', async () => {
  const { words, around, field, type, press } = search()
  type('repo')
  await nextTick()
  press('Escape')
  await nextTick()
  expect([words.value, field.value, around.mock.calls.length]).toEqual(['', '', 0])
  press('Escape')
  expect(around).toHaveBeenCalledOnce()
})

// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import TabBar from './TabBar.vue'

// Starting at b, the keys lead to c, round the end to a, back round to c, then to the first and
// the last tab.
it('goes from tab to tab with the arrow keys, round its ends too', async () => {
  const chosen = ref('b')
  const tabs = ['a', 'b', 'c'].map((id) => ({ id, label: id }))
  const choose = (id: string) => (chosen.value = id)
  document.body.innerHTML = '<main></main>'
  createApp(() =>
    h(TabBar<string>, { tabs, label: 'Görünüm', modelValue: chosen.value, 'onUpdate:modelValue': choose }),
  ).mount('main')
  const visited: string[] = []
  for (const key of ['ArrowRight', 'ArrowRight', 'ArrowLeft', 'Home', 'End']) {
    // Looked up anew for each key, because the tab that can take the focus moves with the choice.
    const from = document.querySelector<HTMLElement>('[tabindex="0"]')!
    from.focus()
    from.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
    // The focus is read only after Vue has applied the update.
    await nextTick()
    await nextTick()
    visited.push(document.activeElement!.textContent!.trim())
  }
  expect(visited).toEqual(['c', 'a', 'c', 'a', 'c'])
})

// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import LongList from './LongList.vue'

it('leaves somebody at his entry when others are put before them', async () => {
  const entries = ref(['a', 'b', 'c'].map((id) => ({ id })))
  const page = document.body.appendChild(document.createElement('div'))
  const draw = { default: ({ entry }: { entry: { id: string } }) => h('li', h('button', { id: entry.id })) }
  createApp(() => h(LongList<{ id: string }>, { entries: entries.value, entryHeight: 50 }, draw)).mount(page)
  document.getElementById('b')!.focus()
  entries.value = ['c', 'a', 'b'].map((id) => ({ id }))
  await nextTick()
  expect([...page.querySelectorAll('button')].map(({ id }) => id)).toEqual(['c', 'a', 'b'])
  expect(document.activeElement?.id).toBe('b')
})

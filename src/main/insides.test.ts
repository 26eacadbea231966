// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { createApp, h, nextTick, ref, watch } from 'vue'
import { createWorkspace } from './createWorkspace'
import { provideWorkspace, useInside } from '@/workspace'

it('keeps the inside of a feature, and what it watches, when the window that made it is gone', async () => {
  const workspace = createWorkspace()
  const heard: number[] = []
  function createCounter() {
    const count = ref(0)
    watch(count, (now) => heard.push(now))
    return { count }
  }
  const Window = { setup: () => (useInside(createCounter), () => h('p')) }
  const app = createApp(Window)
  provideWorkspace(app, workspace)
  app.mount(document.createElement('div'))
  app.unmount()

  const counter = workspace.insideOf(createCounter)
  counter.count.value = 7
  await nextTick()
  expect(heard).toEqual([7])
})

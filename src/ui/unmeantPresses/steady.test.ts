// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { createApp, defineComponent, h, nextTick, ref, withDirectives } from 'vue'
import { vSteady } from './steady'

test('a press decides only about what has stood under the finger', async () => {
  vi.useFakeTimers({ toFake: ['performance', 'requestAnimationFrame', 'cancelAnimationFrame'] })
  const entries = ref(['a', 'b', 'c'])
  const decided: string[] = []
  const decide = (entry: string) => {
    decided.push(entry)
    entries.value = entries.value.filter((other) => other !== entry)
  }
  const List = defineComponent(() => () => {
    const rows = entries.value.map((entry) => h('button', { key: entry, onClick: () => decide(entry) }, entry))
    return withDirectives(h('div', rows), [[vSteady]])
  })
  const page = document.createElement('div')
  document.body.append(page)
  // Each button is a row of 40 px.
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(function (this: HTMLElement) {
    const row = this.tagName === 'BUTTON' ? [...this.parentElement!.children].indexOf(this) : 0
    return new DOMRect(0, row * 40, 200, 40)
  })
  const app = createApp(List)
  app.mount(page)
  const buttons = () => [...page.querySelectorAll('button')]
  const pressFirst = async () => {
    buttons()[0]!.click()
    await nextTick()
  }

  await pressFirst()
  await pressFirst()
  expect(decided, 'the second half of a double tap').toEqual(['a'])
  vi.advanceTimersByTime(500)
  await pressFirst()
  expect(decided).toEqual(['a', 'b'])
  app.unmount()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a press counts right after something was scrolled, but not right after its panel has sunk', async () => {
  const press = vi.fn()
  const List = defineComponent(() => () => {
    const column = h('section', h('button', { onClick: press }))
    return h('main', withDirectives(h('div', column), [[vSteady]]))
  })
  const layer = document.createElement('div')
  layer.setAttribute('aria-modal', 'true')
  document.body.append(layer)
  const app = createApp(List)
  app.mount(layer)
  const [panel, list, button] = ['main', 'div', 'button'].map((name) => layer.querySelector<HTMLElement>(name)!)
  const pressAfterChange = async () => {
    list!.dispatchEvent(new Event('transitionend'))
    await new Promise(requestAnimationFrame)
    button!.click()
  }
  layer.querySelector('section')!.scrollTop = 300
  vi.spyOn(button!, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, -300, 200, 40))
  button!.click()
  expect(press, 'a column inside').toHaveBeenCalledTimes(1)
  vi.spyOn(list!, 'offsetTop', 'get').mockReturnValue(300)
  await pressAfterChange()
  expect(press, 'what lies around a list that sticks to the window').toHaveBeenCalledTimes(2)
  vi.spyOn(panel!, 'offsetTop', 'get').mockReturnValue(60)
  await pressAfterChange()
  expect(press, 'the panel stands elsewhere').toHaveBeenCalledTimes(2)
  app.unmount()
})

test('the second half of a double tap does nothing where a quick answer has opened the button again', async () => {
  const isBusy = ref(false)
  const press = vi.fn(() => (isBusy.value = true))
  const List = defineComponent(() => () => {
    const button = h('button', { disabled: isBusy.value, onClick: press }, 'Onayla')
    return withDirectives(h('div', button), [[vSteady]])
  })
  const page = document.createElement('div')
  document.body.append(page)
  const app = createApp(List)
  app.mount(page)
  const button = page.querySelector('button')!
  button.click()
  await nextTick()
  isBusy.value = false
  await nextTick()
  button.click()
  expect(press).toHaveBeenCalledOnce()
  await vi.waitFor(() => {
    button.click()
    expect(press).toHaveBeenCalledTimes(2)
  })
  app.unmount()
})

// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { createTextElement } from './textElement'

it('leaves a text alone that looks the same when it is drawn again, unless it has grown since', () => {
  const root = document.createElement('div')
  const text = createTextElement(root)
  text.replace('<a href="/belge.pdf">Belge</a>')
  const link = root.firstChild
  text.replace('<a href="/belge.pdf">Belge</a>')
  expect(root.firstChild).toBe(link)
  text.grow({ isNew: true, finished: '', open: '<p>Yeni</p>' })
  text.settle()
  text.replace('<a href="/belge.pdf">Belge</a>')
  expect(root.textContent).toBe('Belge')
})

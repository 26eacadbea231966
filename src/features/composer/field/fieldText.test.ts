// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { cleanPromptText, textOf } from './fieldText'

it.each([
  ['a\nb\n\nc', 'a\nb\n\nc'],
  ['a<div>b</div>', 'a\nb'],
  ['a<div><br></div><div>b</div>', 'a\n\nb'],
  ['<div>a</div><div><br></div><div><br></div><div>b</div>', 'a\n\n\nb'],
  ['a<br>b<br><br>c', 'a\nb\n\nc'],
  ['<div><br></div><div>a</div>', '\na'],
  ['<div>a<br>b</div>c', 'a\nb\nc'],
  ['<b>a</b><i>b</i><img src="x">', 'ab'],
])('reads the lines of %j', (markup, lines) => {
  const field = document.createElement('div')
  field.innerHTML = markup
  expect(textOf(field)).toBe(lines)
})

it('takes away what nobody typed, and leaves joined emoji whole', () => {
  expect(cleanPromptText('\u200B \uFEFF&nbsp;\u200D\n')).toBe('')
  expect(cleanPromptText(' a\u200D&nbsp;b 👩🏽‍💻 ❤️‍🔥 ')).toBe('a b 👩🏽‍💻 ❤️‍🔥')
})

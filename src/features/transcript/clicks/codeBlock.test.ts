// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { renderCustomCodeBlock } from '../markdown/codeBlocks'
import { codeTextOf } from './codeBlock'

it('takes code along with the indentation of its first line, and without empty lines around it', () => {
  document.body.innerHTML = renderCustomCodeBlock('\n    if a:\n        b()\n\n', 'python', () => null)
  expect(codeTextOf(document.querySelector('button')!)).toBe('    if a:\n        b()')
})

import { expect, it } from 'vitest'
import { caretIn, groupDigits } from './cardNumber'

it.each([
  ['49a2', '492'],
  ['4920 1', '4920 1'],
  ['12345678901234567890', '1234 5678 9012 3456'],
  ['kart', ''],
])('groups %s', (typed, shown) => expect(groupDigits(typed)).toBe(shown))

it('keeps the caret behind its digit', () => {
  expect([caretIn('12x34 5678', 3), caretIn('12345 678', 5)]).toEqual([2, 6])
})

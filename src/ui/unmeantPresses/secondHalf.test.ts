// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { overlookSecondHalf } from './secondHalf'

it('overlooks the rest of a double click also where something has opened with the press itself', () => {
  const isHeard = (type: string, detail: number) =>
    document.body.dispatchEvent(new MouseEvent(type, { detail, bubbles: true, cancelable: true }))
  isHeard('mousedown', 1)
  overlookSecondHalf()
  expect(isHeard('click', 1)).toBe(true)
  expect([isHeard('mousedown', 2), isHeard('click', 2)]).toEqual([false, false])
  expect([isHeard('mousedown', 1), isHeard('click', 1)]).toEqual([true, true])
})

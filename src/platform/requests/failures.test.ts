import { expect, it } from 'vitest'
import { failureText, isRefusal } from './failures'
import { orderFailureText } from './orderFailure'

const reason = { detail: 'Olmaz.' }

it.each<[string, number, unknown, boolean]>([
  ['what the server will not do', 422, reason, true],
  ['a failure of its own', 500, reason, false],
  ['no answer', 0, null, false],
  ['too slow a line', 408, reason, false],
  ['too much to do', 429, reason, false],
  ['a page of somebody on the way', 403, null, false],
  ['what is too large for somebody on the way', 413, null, true],
])('takes %s (%i) for a final no: %o → %s', (_what, status, body, isFinal) => {
  expect(isRefusal({ status, body })).toBe(isFinal)
})

it.each([
  ['a lost answer', 0, '', 'ulaşılamadı', 'yapılmış olabilir'],
  ['a gateway that has not waited for it', 504, '', 'ulaşılamadı', 'yapılmış olabilir'],
  ['a reason of the server’s own', 502, 'Posta yanıt vermiyor.', 'Posta yanıt vermiyor.', 'Posta yanıt vermiyor.'],
  ['a failure without a reason', 500, '', 'Gönderilemedi.', 'Gönderilemedi.'],
])('says after %s (%i) what is known, also of an order', (_what, status, detail, text, ofOrder) => {
  expect(failureText({ status, detail }, 'Gönderilemedi.')).toContain(text)
  expect(orderFailureText({ status, detail }, 'Gönderilemedi.')).toContain(ofOrder)
})

import { expect, it } from 'vitest'
import { parseTerms, plainText } from './terms'

it.each([
  ['Dorlar <c1>Pindos</c1> indi', 'Dorlar |1:Pindos| indi'],
  ['<c1>a</c1><c5>b\nc</c5>', '1:a|5:b\nc'],
  ['3 < 5, 7 > 2', '3 < 5, 7 > 2'],
  ['<c1>a</c2> <c6>b</c6>', '<c1>a</c2> <c6>b</c6>'],
  ['<img src=x onerror=alert(1)>', '<img src=x onerror=alert(1)>'],
  ['', ''],
])('finds the terms of %j', (text, expected) => {
  const segments = parseTerms(text)
  expect(segments.map((one) => (one.term ? `${one.term}:${one.text}` : one.text)).join('|')).toBe(expected)
  expect(plainText(text)).toBe(segments.map((one) => one.text).join(''))
})

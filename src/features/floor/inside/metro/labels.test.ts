/*
 * Pins down how station titles and step texts are split over two label lines, with cases set right
 * at the width limits.
 */
import { expect, it } from 'vitest'
import { getStationTitleLines, getStepLines } from './labels'

const long = 'x'.repeat(25)

// The Şartname title has 17 characters, one over the undivided limit, yet fits the first line's
// 18. "Makas: Üretim için" fills those 18 exactly, and 23 letters after it exceed 22, so 21 of
// them and the ellipsis stay.
it.each([
  ['', '', ''],
  ['1. Pazar & Keşif', '1. Pazar & Keşif', ''],
  ['2. Şartname Yazım', '2. Şartname Yazım', ''],
  ['1. Fikir & Pazar Doğrulama', '1. Fikir & Pazar', 'Doğrulama'],
  [`${long} son`, long, 'son'],
  [`Makas: Üretim için ${'y'.repeat(22)}`, 'Makas: Üretim için', 'y'.repeat(22)],
  [`Makas: Üretim için ${'y'.repeat(23)}`, 'Makas: Üretim için', `${'y'.repeat(21)}…`],
])('divides the title "%s"', (name, line1, line2) => expect(getStationTitleLines(name)).toEqual({ line1, line2 }))

it.each([
  ['12) Kısa adım', 'Kısa adım', ''],
  [`3. ${'a'.repeat(34)}`, 'a'.repeat(34), ''],
  [`3. Uzun bir adım ${'b'.repeat(38)}`, 'Uzun bir adım', 'b'.repeat(38)],
  [`3. Uzun bir adım ${'b'.repeat(39)}`, 'Uzun bir adım', `${'b'.repeat(36)}…`],
])('divides the step "%s" without its number', (step, line1, line2) =>
  expect(getStepLines(step)).toEqual({ line1, line2 }),
)

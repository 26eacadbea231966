/*
 * Checks both length limits for tool notices; the padded row holds exactly 400 characters once its
 * leading space is trimmed.
 */
import { expect, it } from 'vitest'
import { isSyntheticToolText } from './toolStatus'

const running = '⚡ **İşlem Yürütülüyor...**'

it.each([
  ['⚡ 3 araç çalıştırıldı', true],
  [` ${running.padEnd(400, 'x')}`, true],
  [running.padEnd(401, 'x'), false],
  [`⚡ 3 araç çalıştırıldı ${'x'.repeat(150)}`, false],
  ['Testler geçti.', false],
  ['', false],
])('%s', (text, expected) => expect(isSyntheticToolText(text)).toBe(expected))

/*
 * Pins two behaviours of the tool texts: which texts count as mere notices of running tools, and
 * which argument stands for a tool call.
 */
import { expect, it } from 'vitest'
import { formatToolArgs, isSyntheticToolText } from './toolTexts'

// Both long rows open like real notices and fail on length alone: 150 characters for a summary,
// 400 for the rest.
it.each([
  [' ⚡ **Tovin Analiz Ediyor...**\n', true],
  ['⚡ 12 araç çalıştırıldı', true],
  [`⚡ 12 araç çalıştırıldı ${'ve '.repeat(50)}`, false],
  [`✅ *İşlem terminalde tamamlandı.* ${'x'.repeat(400)}`, false],
  ['Üç araç çalıştırıldı.', false],
  ['', false],
])('%j is no answer: %s', (text, expected) => expect(isSyntheticToolText(text)).toBe(expected))

// An empty `Path` falls through to the next place.
it.each([
  [undefined, ''],
  ['a'.repeat(200), 'a'.repeat(160)],
  [{ Path: '/a', CommandLine: 'npm test' }, 'npm test'],
  [{ Path: '', TargetFile: '/b' }, '/b'],
  [{ Prompt: 'a'.repeat(200) }, 'a'.repeat(120)],
  [{ toolSummary: ' özet ' }, 'özet'],
  [{ n: 1 }, '{"n":1}'],
])('shows the arguments %j as %j', (args, expected) => expect(formatToolArgs(args)).toBe(expected))

/*
 * Pins the order in which arguments are preferred, the lengths they are cut to, and JSON as the
 * last resort.
 */
import { expect, it } from 'vitest'
import { formatToolArgs } from './toolTexts'

it.each([
  [undefined, ''],
  ['a'.repeat(200), 'a'.repeat(160)],
  [{ Path: '/a', CommandLine: 'npm test' }, 'npm test'],
  [{ Path: '', TargetFile: '/b' }, '/b'],
  [{ Prompt: 'a'.repeat(200) }, 'a'.repeat(120)],
  [{ toolSummary: ' özet ' }, 'özet'],
  [{ n: 1 }, '{"n":1}'],
])('shows the arguments %j as %j', (args, expected) => expect(formatToolArgs(args)).toBe(expected))

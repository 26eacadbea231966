import { expect, test } from 'vitest'
import type { Attachment } from '../../src/wire/attachments.ts'
import { titleFor, topicOf } from './titles.ts'

test.each([
  ['Terminal #2 (Güncel)', 'Terminal'],
  ['Terminal #3 (eski)', 'Terminal'],
  ['Sürüm 2', 'Sürüm 2'],
  ['#4', 'Yeni Sohbet'],
])('the topic of "%s" is "%s"', (title, topic) => expect(topicOf(title)).toBe(topic))

test.each([
  ['ilk satır.\nikincisi', 'İlk satır'],
  ['[Doküman: a.pdf (/a.pdf)]\n\nözetle', 'Özetle'],
  ['Bu istem bir başlığa sığmayacak kadar uzun olduğu için kısalır', 'Bu istem bir başlığa sığmayacak kadar uzun…'],
  ['', 'plan.pdf'],
  [`bir${'.'.repeat(1_000_000)}iki`, 'Bir'],
])('a prompt %j gives the title "%s"', (prompt, title) => {
  const file = { id: 'a', name: 'plan.pdf', filename: 'plan.pdf', path: '', url: '/plan.pdf', size: 1, type: '' }
  expect(titleFor(prompt, [file])).toBe(title)
})

test('a title made of a file that has no name, or an endless one, stays a title', () => {
  const file = { id: 'a', filename: '', path: '', url: '/a', size: 1, type: '' }
  expect(titleFor('', [file as Attachment])).toBe('Yeni Sohbet')
  expect(titleFor('', [{ ...file, name: ' '.repeat(100_000) }])).toHaveLength(255)
})

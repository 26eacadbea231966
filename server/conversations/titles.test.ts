import { expect, test } from 'vitest'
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

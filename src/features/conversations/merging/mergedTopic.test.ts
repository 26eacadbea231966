import { expect, it } from 'vitest'
import { mergedTopic } from './mergedTopic'

it.each([
  [[], ''],
  [['Terminal', 'Terminal #2'], 'Terminal'],
  [['Ödeme Sistemi', 'Fatura Takibi'], 'Ödeme ve Fatura Sistemi'],
  [['Yeni Sohbet', 'Sohbet'], 'Yeni Sohbet'],
  [[undefined, 'Sohbet'], 'Proje Sohbeti'],
  [['Alfa', 'Beta', 'Gama'], 'Alfa ve Beta'],
  [['Ödeme Sistemi', 'Ödeme Planı'], 'Ödeme Sistemi'],
  [['Depo ve Stok Takibi', 'Kargo'], 'Depo ve Kargo Takibi'],
  [['A'.repeat(19), 'B'.repeat(19)], `${'A'.repeat(19)} ve ${'B'.repeat(19)}`],
  [['A'.repeat(19), 'Uzun Bir Konu Adı Bu'], `${'A'.repeat(19)} ve Uzun Bir Konu`],
])('%j make "%s"', (titles, topic) => expect(mergedTopic(titles)).toBe(topic))

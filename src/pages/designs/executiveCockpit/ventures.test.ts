/*
 * Guards the group's totals against its ventures and the marking of versions and ratios.
 */
import { expect, it } from 'vitest'
import { projectDataMap, ratioText, versionText } from './ventures'

/**
 * Drops everything but digits, so '€84.600' becomes 84600. This works only for whole euros: a
 * decimal part would be read as further digits.
 */
const amount = (text: string) => Number(text.replace(/\D/g, ''))

it('shows the group as the sum of its ventures', () => {
  // The group's own entry is taken out first, or it would be counted into the sum it is compared
  // with.
  const { all, ...ventures } = projectDataMap
  const sum = (read: (one: typeof all) => number) =>
    Object.values(ventures).reduce((total, one) => total + read(one), 0)
  const figures: ((one: typeof all) => number)[] = [
    ({ finance }) => amount(finance.yearlyRevenue),
    ({ finance }) => amount(finance.monthlyNetProfit),
    ({ finance }) => amount(finance.monthlyOpex),
    ({ marketing }) => amount(marketing.adSpend),
    ({ marketing }) => amount(marketing.revenueAttributed),
    ({ marketing }) => marketing.leadsCount,
  ]
  for (const figure of figures) expect(figure(all)).toBe(sum(figure))
})

it('marks numbers only', () => {
  expect([versionText('2.8.1'), versionText('4 canlı servis'), ratioText('5.40'), ratioText('Davetli Satış')]).toEqual([
    'v2.8.1',
    '4 canlı servis',
    '5.40x',
    'Davetli Satış',
  ])
})

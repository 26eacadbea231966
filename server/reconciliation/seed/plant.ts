import { dayOf } from '../../calendar.ts'
import type { Company } from '../../company.ts'
import { customers } from './customers.ts'

/** Customers with their invoices of the last three months, and last month's statements ready for the founder. */
export function plantReconciliation({ reconciliation }: Pick<Company, 'reconciliation'>) {
  const today = dayOf(Date.now() / 1000)
  customers.forEach(({ id, name, email = '', usual, paidShare }, place) => {
    const invoices = Array.from({ length: Math.ceil(90 / usual.every) }, (_, index) => {
      const total = Math.round(usual.amount * (85 + ((index * 17 + place * 7) % 31))) / 100
      const isOld = index * usual.every > 55
      return {
        number: `SNX-${1200 + place * 40 + index}`,
        day: today - index * usual.every - (place % 4),
        total,
        paid: isOld ? total : Math.round(total * paidShare * 100) / 100,
      }
    })
    reconciliation.enterCustomer({ id, name, email }, invoices)
  })
  reconciliation.prepare()
}

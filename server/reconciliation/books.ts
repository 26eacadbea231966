import type { Company } from '../company.ts'
import { periodOf } from './periods.ts'

export interface Customer {
  id: string
  name: string
  email: string
}

export interface Invoice {
  number: string
  customer_id: string
  day: number
  total: number
  paid: number
}

/** What the invoicing service and the CRM know about the customers. */
export function createBooks({ records }: Pick<Company, 'records'>) {
  const customers = records.shelf<Customer>('customers')
  const invoices = records.shelf<Invoice>('invoices')

  return {
    enter(customer: Customer, own: Omit<Invoice, 'customer_id'>[]) {
      customers.put(customer.id, customer)
      for (const invoice of own) invoices.put(invoice.number, { ...invoice, customer_id: customer.id })
    },
    readdress(id: string, email: string) {
      customers.put(id, { ...customers.get(id)!, email })
    },
    /** Who was sent an invoice in this month, with those invoices and with all that was open at its end. */
    accountsOf(period: string) {
      const all = invoices.list()
      return customers.list().flatMap((customer) => {
        const own = all.filter(({ customer_id }) => customer_id === customer.id)
        const ofMonth = own.filter(({ day }) => periodOf(day) === period)
        const open = own
          .filter(({ day }) => periodOf(day) <= period)
          .reduce((sum, one) => sum + one.total - one.paid, 0)
        return ofMonth.length ? [{ customer, invoices: ofMonth, open }] : []
      })
    },
  }
}

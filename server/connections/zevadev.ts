import { Type } from 'typebox'
import type { ErpInvoice, ZevadevStatus } from '../../src/wire/connections/zevadev.ts'
import { type Api, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { storedState } from './storedState.ts'
import { checkSecret, maskSecret } from './secrets.ts'
import { forConnections, forEverybody } from '../users/forWhom.ts'

const Connect = Type.Object({ api_key: Type.String({ maxLength: 500 }) })
const Payment = Type.Object({ amount: Type.Number(), ref_number: Type.String(), customer: Type.String() })

/** The one customer who has invoices here, by tax number. */
const invoices: Record<string, ErpInvoice[]> = {
  '999999999': [
    { lines: ['Baklava 12 kg', 'Börek 40 adet'], total_amount: 486.4 },
    { lines: 'Kadayıf 8 kg', total_amount: 212.1 },
    { total_amount: 586 },
  ].map((invoice, place) => ({
    ...invoice,
    id: 5001 + place,
    number: 1041 + place,
    issue_date: `${'0' + (4 + 9 * place)}`.slice(-2) + '.09.2026',
    aade_mark: place < 2 ? `40000000000100${place}` : undefined,
  })),
}
const cents = (euros = 0) => Math.round(100 * euros)

/** The ERP through which invoices reach the tax authority. */
export function zevadevRoutes(app: Api, company: Company) {
  const state = storedState(company, 'zevadev', (): ZevadevStatus => ({ account: { connected: false } }))

  function link(api_key_masked: string) {
    state.change({
      account: {
        connected: true,
        company_id: 2107,
        b2b_invoice_series_id: 14,
        waybill_series_id: 15,
        last_synced_at: new Date().toISOString(),
      },
      credentials: { api_key_masked },
    })
    return { success: true }
  }

  app.get('/api/erp/zevadev/status', { config: forEverybody }, () => state.get())
  app.post('/api/erp/zevadev/quick-connect', { config: forConnections }, () => link('zv_…d3v0'))
  app.post('/api/erp/zevadev/connect', { config: forConnections, schema: { body: Connect } }, ({ body }) =>
    link(maskSecret(checkSecret(body.api_key, 'Zevadev bu API anahtarını tanımıyor.'))),
  )

  app.post('/api/erp/zevadev/disconnect', { config: forConnections }, () => {
    state.forget()
    return { success: true }
  })

  app.post('/api/erp/zevadev/check-payment', { config: forConnections, schema: { body: Payment } }, ({ body }) => {
    if (!state.get().account?.connected) throw new Refusal(409, 'Zevadev hesabı bağlı değil.')
    const theirs = invoices[body.customer] ?? []
    const owed = theirs.reduce((sum, { total_amount }) => sum + cents(total_amount), 0)
    const reconciled = theirs.length > 0 && owed === cents(body.amount)
    const message = reconciled ? 'Ödeme faturalarla eşleşti.' : 'Ödeme faturaların toplamını tutmuyor.'
    return { processed: true, connected: true, reconciled, message, details: { invoices: theirs } }
  })
}

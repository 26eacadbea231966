/** The account at the ERP, through which invoices are issued. */
export interface ZevadevStatus {
  account?: {
    connected?: boolean
    company_id?: string | number
    b2b_invoice_series_id?: string | number
    waybill_series_id?: string | number
    last_synced_at?: string | number
  }
  credentials?: { api_key_masked?: string }
}

/** Whether a customer's payment covers his invoices. */
export interface PaymentCheckResult {
  processed?: boolean
  connected?: boolean
  message?: string
  /** The sums agree. */
  reconciled?: boolean
  details?: { invoices?: ErpInvoice[] }
}

export interface ErpInvoice {
  id: string | number
  number: string | number
  issue_date?: string
  total_amount?: number
  /** The number under which the tax authority knows the invoice. */
  aade_mark?: string
  lines?: string[] | string
}

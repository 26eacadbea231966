export const address = '/api/pendro/reconciliations'
export const pathOf = (period: string, deed: string) => `${address}/${encodeURIComponent(period)}/${deed}`

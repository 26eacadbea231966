interface SampleCustomer {
  id: string
  name: string
  email?: string
  /** An invoice comes every so many days, over about so many euros. */
  usual: { every: number; amount: number }
  /** How much of the newer invoices is paid. */
  paidShare: number
}

export const customers: SampleCustomer[] = [
  {
    id: 'cari_101',
    name: 'Pelisto Chania',
    email: 'logistirio@pelisto.example',
    usual: { every: 7, amount: 1840 },
    paidShare: 0.5,
  },
  {
    id: 'cari_102',
    name: 'Limani Kafeneio',
    email: 'info@limani.example',
    usual: { every: 14, amount: 420 },
    paidShare: 1,
  },
  {
    id: 'cari_103',
    name: 'Minos Beach Hotel & Catering A.E.',
    email: 'accounting@minosbeach.example',
    usual: { every: 5, amount: 2650 },
    paidShare: 0.75,
  },
  { id: 'cari_104', name: 'Fournos Rethymno', usual: { every: 10, amount: 760 }, paidShare: 0 },
  {
    id: 'cari_105',
    name: 'Taverna Stella',
    email: 'stella@taverna.example',
    usual: { every: 15, amount: 310 },
    paidShare: 1,
  },
  {
    id: 'cari_106',
    name: 'Nisos Catering',
    email: 'pay@nisos.example',
    usual: { every: 9, amount: 1290 },
    paidShare: 0.25,
  },
  {
    id: 'cari_107',
    name: 'Ege Gıda Dağıtım',
    email: 'muhasebe@egegida.example',
    usual: { every: 6, amount: 3120 },
    paidShare: 0.6,
  },
  { id: 'cari_108', name: 'Kydon Bakery Heraklion', usual: { every: 12, amount: 880 }, paidShare: 1 },
]

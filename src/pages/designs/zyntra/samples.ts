/** The names and numbers that the page shows until somebody types their own. */
export const samples = {
  email: 'founder@zyntra.example',
  cardHolder: 'ZYNTRA FOUNDER',
  cardNumber: '4920 0000 0000 8821',
  maskedNumber: '4920 •••• •••• 8821',
  expiry: '08/29',
}

export const timeframes = { '24H': '€ 12,450', '7D': '€ 48,920', '30D': '€ 148,920' }
export type Timeframe = keyof typeof timeframes

export const products = [
  {
    tile: '🥟',
    name: 'Artisan Filo Pastry (B2B)',
    line: 'Traditional Hand-Rolled Filo for Attica Bakeries',
    price: '€ 48.00',
    per: '/ 10kg box',
  },
  { tile: '💎', name: 'Zyntra Dashboard V22', line: 'Vue and CSS motion source code', price: '€ 79.00' },
  {
    tile: '⭐',
    name: 'KuloTerin Verified Esnaf',
    line: 'European Turkish Directory Featured Listing',
    price: '€ 120.00',
    per: '/ year',
  },
]

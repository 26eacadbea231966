/** What the CRM and tasks screens show in place of the projects until those have been read. */
export const ventures = [
  { name: 'Pendro', flag: '🇬🇷', category: 'B2B Artisan Filo, Börek & Baklava', targetRegion: 'Yunanistan / Attika' },
  {
    name: 'KuloTerin',
    flag: '🇪🇺',
    category: 'Avrupa Esnaf Rehberi & Pazar Yeri',
    targetRegion: 'Almanya / AB Türk Diasporası',
  },
  { name: 'Tovin Yorun', flag: '🌍', category: 'Çok Dilli Akıllı Asistan', targetRegion: 'Global' },
]

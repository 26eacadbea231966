/** Features that a factory with samples is at work on, and how many of their steps have passed. */
export const sampleFeatures = [
  {
    project_id: 'tovin',
    title: 'Sesli İstemde Dil Seçimi',
    description: 'Konuşulan dil istem başına seçilir; Türkçe ve Yunanca aynı sohbette karışmadan yazıya dökülür.',
    passed: 2,
  },
  {
    project_id: 'tovin',
    title: 'Gece Raporu Özeti',
    description: 'Gece biten işler sabah tek bildirimde, önem sırasıyla özetlenir.',
    passed: 6,
  },
  {
    project_id: 'tovin',
    title: 'Çevrimdışı Taslak Kurtarma',
    description: 'Bağlantı yokken yazılan taslaklar saklanır. Bilinen hata: eski taslakların tarihi okunamıyor.',
    passed: 1,
  },
  {
    project_id: 'pendro',
    title: 'Toptan Sipariş Eşiği',
    description: 'Belirli tutarın üzerindeki siparişler toptan fiyata geçer.',
    passed: 3,
  },
]

/*
 * Supplies the example messages that the message list starts with. Only the type is imported from
 * createMessages, which itself imports this function, so no import cycle is left at run time.
 */
import type { FactoryMessage } from '../messages/createMessages'

/**
 * Returns new objects on each call, so editing or deciding one list leaves the next untouched. The
 * two external messages are pending and can be decided; the two internal ones are already 'sent',
 * so decide ignores them.
 */
export const firstMessages = (): FactoryMessage[] => [
  {
    id: 'fm-1',
    type: 'internal',
    from: 'Strateji ve Yönetim',
    to: 'Mimari, Yazılım, Veritabanı ve Test',
    time: '16:04',
    text: 'Ödeme akışı bu haftanın ilk önceliği; gereksinim belgesi hazır.',
    requiresApproval: false,
    status: 'sent',
  },
  {
    id: 'fm-2',
    type: 'external',
    from: 'Müşteri Destek',
    to: 'Bütün Müşteriler',
    time: '16:05',
    text: 'Cumartesi 02:00 ile 02:30 arasında planlı bakım yapılacak. Verileriniz etkilenmez.',
    requiresApproval: true,
    status: 'pending',
  },
  {
    id: 'fm-3',
    type: 'internal',
    from: 'Siber Güvenlik ve Denetim',
    to: 'Devreye Alma ve Sunucu Operasyonları',
    time: '16:06',
    text: 'Yeni sürümün taraması temiz; yayına alınabilir.',
    requiresApproval: false,
    status: 'sent',
  },
  {
    id: 'fm-4',
    type: 'external',
    from: 'Mimari, Yazılım, Veritabanı ve Test',
    to: 'Üretim Veritabanı',
    time: '16:07',
    text: 'Sipariş tablosuna arama indeksi eklenecek. Yedek alındı, işlem 40 saniye sürüyor.',
    requiresApproval: true,
    status: 'pending',
  },
]

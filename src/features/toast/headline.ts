/** Which words of a message give it which title and icon; the first row that fits wins. */
const headlines: { words: string[]; title: string; icon: string }[] = [
  { words: ['güncelleniyor', 'güncellendi', 'Güncelleme', 'güncellemesi'], title: 'Sistem Güncellemesi', icon: '🚀' },
  { words: ['çekildi', 'eklendi', 'oluşturuldu', 'proje'], title: 'Proje Bildirimi', icon: '📁' },
  { words: ['durduruldu', 'bekletiliyor', 'kuyruk'], title: 'İstem Kuyruğu', icon: '⏳' },
  // "Kaydedilemedi", "bulunamadı": it could not be done.
  { words: ['hata', 'Hata', 'emedi', 'amadı', '❌', '⚠\uFE0F'], title: 'Uyarı', icon: '⚠\uFE0F' },
]

export const defaultTitle = 'Sistem Bildirimi'

export function headlineOf(message: string): { title: string; icon: string } {
  return (
    headlines.find(({ words }) => words.some((word) => message.includes(word))) ?? { title: defaultTitle, icon: '' }
  )
}

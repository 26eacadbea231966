import type { WorkflowMode } from '@/wire/lab'

interface ModeWords {
  id: WorkflowMode
  label: string
  title: string
  /** What it means while it is chosen; every second part stands out. */
  banner: string[]
}

/** Who decides first about a new find. */
export const modes: ModeWords[] = [
  {
    id: 'hybrid',
    label: '💡 Hibrit (Önce Öneri, Sonra Yorumum)',
    title:
      "Tovin önce analiz edip 'Şu projede kullanabiliriz' diye öneride bulunur; sen Gelen Kutusu'nda yorumunu ekleyip onaylarsın.",
    banner: [
      '💡 Hibrit Akış Aktif: Repo linkini, Reels bağlantısını veya görseli hemen gönder; Tovin ',
      'README.md / içerik analizini',
      ' yapıp ',
      '"Bunu şu projede/alanda şöyle kullanabiliriz"',
      ' ön-önerisini hazırlasın. Ardından kart üzerinde kendi yorumunu ekleyip yeniden şekillendirebilir veya onaylayabilirsin.',
    ],
  },
  {
    id: 'guided',
    label: '🎯 Yönlendirme Odaklı',
    title: 'Analizi doğrudan aşağıda yazacağın yönlendirme notuna ve seçtiğin projeye göre yapar.',
    banner: [
      "🎯 Yönlendirme Odaklı Akış Aktif: Aşağıdaki yönlendirme kutusuna bu repoyu/Reels'i hangi proje veya ihtiyaç için düşündüğünü yaz; Tovin uyumluluk ve avantaj analizini doğrudan senin fikrine göre kurgulasın.",
    ],
  },
  {
    id: 'auto_approve',
    label: '⚡ Tam Otonom',
    title: 'Analiz edip doğrudan uygun gruba Onaylı olarak ekler.',
    banner: [
      "⚡ Tam Otonom Akış Aktif: Sen sadece repo linkini/Reels'i/görseli bırak; Tovin otomatik analiz edip en uygun departman grubuna doğrudan onaylı olarak yerleştirsin.",
    ],
  },
]

/** In the order of the strip and of the carousel. */
export const mainScreens = [
  { id: 'cockpit', label: 'Kokpit', title: 'Kokpit — Yönetici Uçuş Masası, Mesai & Telemetri' },
  { id: 'chat', label: 'Sohbet', title: 'Sohbet — Tovin AI Sohbet & İstem Alanı' },
  { id: 'crm', label: 'CRM', title: 'CRM — Tovin Sovereign CRM, Birleşik İletişim & Hatırlatmalar' },
  { id: 'tasks', label: 'Görevler', title: 'Görevler — Zen Odak, Karşılıklı Akıl Yürütme & Birleşik Takvim' },
  { id: 'floorplan', label: 'Yaratım Alanı', title: 'Yaratım Alanı — Canlı Şirket Haritası & Ajan Operasyon Merkezi' },
  { id: 'radar', label: 'Radar', title: 'Radar & Akademi — İskambil Destesi & Strateji Radarı' },
  { id: 'subscriptions', label: 'Abonelikler', title: 'Abonelikler — AI Kota, Google ZIZ & Abacus AI Konsolu' },
  { id: 'settings', label: 'Ayarlar', title: 'Ayarlar & Güvenlik — Sistem, Kullanıcılar & Cihazlar' },
] as const

export type ScreenId = (typeof mainScreens)[number]['id']

const aliases: Record<string, ScreenId> = { factory: 'floorplan', metro: 'floorplan', quota: 'subscriptions' }

/** The screen that an id means. Older ids lead to what has taken their place, unknown ones to the chat. */
export function screenFor(id: string | null): ScreenId {
  const known = mainScreens.find((screen) => screen.id === id)?.id
  return known ?? (Object.hasOwn(aliases, id ?? '') ? aliases[id!]! : 'chat')
}

/*
 * A fixed list of the projects that the user can switch between, each with its name, icon,
 * description and environment line.
 */
import type { MockupProject } from '../records'

/**
 * Ids must be unique, because createPlace keys its department map by them. The list must not be
 * empty, and its first entry stands in when the active id matches nothing. The id 'tovin' is also
 * written out in createPlace and createSpace, so change it in all three places.
 */
export const projects: MockupProject[] = [
  {
    id: 'tovin',
    name: 'Tovin',
    icon: '⚡',
    description: 'On departmanlı otonom girişim ve operasyon sistemi',
    envStatus: 'Prod • v1.1.34',
  },
  {
    id: 'pendro',
    name: 'Pendro',
    icon: '📦',
    description: 'Toptan ve perakende sipariş, stok ve bayi yönetimi',
    envStatus: 'Prod • Aktif',
  },
  {
    id: 'kuloterin',
    name: 'KuloTerin',
    icon: '🧳',
    description: 'Seyahat, turizm ve topluluk için mobil ve web platformu (port 3002)',
    envStatus: 'Staging • :3002',
  },
  {
    id: 'yorun',
    name: 'Tovin Yorun',
    icon: '🦉',
    description: 'Türkçe ve Yunanca iki dilli öğrenme ve pekiştirme platformu',
    envStatus: 'Prod • Aktif',
  },
  {
    id: 'holvet',
    name: 'Tovin.Holvet',
    icon: '🤖',
    description: 'Sunucu filosuyla çalışan sesli kişisel ve iş asistanı (port 3010)',
    envStatus: 'Aktif • :3010',
  },
  {
    id: 'sedrano',
    name: 'Tovin Sedrano',
    icon: '⚖️',
    description: 'Hukuk bürosu otomasyonu, dilekçe ve mevzuat',
    envStatus: 'Geliştirme',
  },
  {
    id: 'tirun',
    name: 'Tovin.Tirun',
    icon: '💹',
    description: 'Algoritmik piyasa analizi ve otomatik alım satım (port 3020)',
    envStatus: 'İzole • :3020',
  },
]

/** A project as the factory shows it. */
export interface FactoryProjectMeta {
  id: string
  name: string
  /** An emoji, or the address of a picture. */
  icon: string
  description: string
  /** Where it runs, as prompts tell it. */
  envStatus: string
}

const rows: [id: string, name: string, icon: string, envStatus: string, description: string][] = [
  ['tovin', 'Tovin', '⚡', 'Prod • v1.1.34', 'Ajanlarla çalışan otonom girişim ve operasyon alanı'],
  ['pendro', 'Pendro', '🥐', 'Prod • Aktif', 'Fırın ve pastaneler için sipariş ve mutabakat'],
  ['kuloterin', 'KuloTerin', '🧳', 'Staging • :3002', 'Seyahat planı ve gezgin topluluğu'],
  ['yorun', 'Tovin Yorun', '🦉', 'Prod • Aktif', 'Çocuklar için Türkçe ve Yunanca dersler'],
  ['holvet', 'Tovin.Holvet', '🤖', 'Aktif • :3010', 'Sesli kişisel ve iş asistanı'],
  ['tirun', 'Tovin.Tirun', '💹', 'İzole • :3020', 'Piyasa analizi ve otomatik alım satım'],
  ['drevmark', 'Drevmark', '🚗', 'Aktif', 'Araç bakım ve yedek parça pazarı'],
  ['halcovalabs', 'HalcovaLabs', '💊', 'Aktif', 'Sağlık ürünleri araştırma ve tanıtımı'],
]

export const factoryProjects: FactoryProjectMeta[] = rows.map(([id, name, icon, envStatus, description]) => ({
  id,
  name,
  icon,
  description,
  envStatus,
}))

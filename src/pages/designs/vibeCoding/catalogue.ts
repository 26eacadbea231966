/*
 * Holds the catalogue of components and narrows it by a search text. Filtering keeps the list's
 * order and returns a new array, but its entries are the shared objects of `componentsList`, so
 * changing one changes the catalogue.
 */
import { searchFor } from '@/text/folded'

/** What the catalogue of ready-made components is called on this page. */
export const catalogueService = 'UI Kataloğu'

export const generatorCommand =
  "tovin magic-mcp generate --style glassmorphism --framework vue3 --components 'bento-grid,radial-gauge,cyber-orb'"

export interface CatalogueComponent {
  title: string
  desc: string
  icon: string
  tags: string[]
  /**
   * Not searched: 'svg' finds the radar through its tag, but not the gauge, whose framework is
   * 'SVG'.
   */
  framework: string
}

export const componentsList: CatalogueComponent[] = [
  {
    title: 'Interactive 3D Neural Globe',
    desc: 'Veri noktalarını dönen bir küre üzerinde gösterir.',
    icon: '🌐',
    tags: ['globe', '3d', 'webgl'],
    framework: 'WebGL',
  },
  {
    title: 'Glassmorphic Telemetry Bento',
    desc: 'Canlı ölçümleri cam dokulu kutularda toplar.',
    icon: '🍱',
    tags: ['bento', 'glass'],
    framework: 'CSS Grid',
  },
  {
    title: 'Audio Reactive Voice Dock',
    desc: 'Konuşmanın sesine göre dalgalanan komut çubuğu.',
    icon: '🎙️',
    tags: ['voice', 'audio', 'dock'],
    framework: 'Web Audio',
  },
  {
    title: 'Multi-Perspective Literature Radar',
    desc: 'Kaynakları konulara göre halkalara yerleştirir.',
    icon: '📡',
    tags: ['radar', 'd3', 'svg'],
    framework: 'Telemetry SVG',
  },
  {
    title: 'Radial Competency L5 Gauge',
    desc: 'Yetkinlik düzeyini dolan bir halkayla anlatır.',
    icon: '🎯',
    tags: ['gauge', 'progress'],
    framework: 'SVG',
  },
  {
    title: 'Cyber Security Shield Card',
    desc: 'Güvenlik durumunu tek kartta özetler.',
    icon: '🛡️',
    tags: ['security', 'badge'],
    framework: 'CSS',
  },
]

/** By title, description or tag; letter case and blanks around the words do not matter. */
export function filterComponents(search: string) {
  // Prepared once per search, then asked about each component.
  const isMeant = searchFor(search)
  // Tags are spread so that each one is passed as a text of its own, next to title and
  // description.
  return componentsList.filter(({ title, desc, tags }) => isMeant(title, desc, ...tags))
}

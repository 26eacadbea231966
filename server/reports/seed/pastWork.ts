import { dayOf } from '../../calendar.ts'
import type { Aim, Commit, Task, Work } from '../work.ts'

/** A week of the samples: how many tasks each project had, how many of a hundred asked for what, how they were done. */
interface PastWeek {
  tasks: Record<string, number>
  redo: number
  fix: number
  new: number
  toolCalls: number
  minutes: number
}

const weeks: PastWeek[] = [
  { tasks: { tovin: 41, pendro: 7, holvet: 4 }, redo: 36, fix: 27, new: 22, toolCalls: 21, minutes: 9.5 },
  { tasks: { tovin: 44, pendro: 11, yorun: 4 }, redo: 33, fix: 25, new: 26, toolCalls: 19, minutes: 8.6 },
  { tasks: { tovin: 36, pendro: 16, yorun: 6, holvet: 5 }, redo: 29, fix: 24, new: 31, toolCalls: 17, minutes: 8 },
  {
    tasks: { tovin: 31, pendro: 21, drevmark: 8, kuloterin: 5 },
    redo: 25,
    fix: 19,
    new: 37,
    toolCalls: 14,
    minutes: 7.1,
  },
  { tasks: { pendro: 27, tovin: 24, tirun: 11, yorun: 9 }, redo: 22, fix: 17, new: 42, toolCalls: 13, minutes: 6.4 },
  {
    tasks: { pendro: 31, tovin: 20, kuloterin: 14, tirun: 9, holvet: 6 },
    redo: 17,
    fix: 15,
    new: 49,
    toolCalls: 11,
    minutes: 5.7,
  },
  {
    tasks: { pendro: 29, drevmark: 19, tovin: 15, yorun: 12, kuloterin: 8 },
    redo: 14,
    fix: 11,
    new: 55,
    toolCalls: 9,
    minutes: 5.1,
  },
  {
    tasks: { kuloterin: 24, pendro: 23, tirun: 18, tovin: 13, drevmark: 9 },
    redo: 11,
    fix: 9,
    new: 61,
    toolCalls: 8,
    minutes: 4.6,
  },
]

const topics: Record<string, string[]> = {
  tovin: ['Yayın hazırlığı', 'Bağlantı kopmaları', 'İstem kuyruğu', 'Bildirimler', 'Belge görüntüleyici'],
  pendro: ['Bayi siparişleri', 'Müşteri mutabakatı', 'Dağıtım rotaları', 'Üretim listesi'],
  holvet: ['Sesli komutlar', 'Ev haritası'],
  yorun: ['Soru oyunu', 'Kelime kartları'],
  drevmark: ['Araç kabulü', 'Fiyat önerisi', 'İlan fotoğrafları'],
  kuloterin: ['Şehir rehberi', 'İşletme yorumları'],
  tirun: ['Sabah raporu', 'Piyasa verisi', 'Risk tablosu'],
}

const files: Record<string, string[]> = {
  tovin: [
    'gateway/server.py',
    'web/chat/stream.ts',
    'web/queue.ts',
    'web/outbox.ts',
    'web/viewer/pages.ts',
    'web/voice.ts',
  ],
  pendro: [
    'orders/bridge.py',
    'accounting/reconciliation.py',
    'fleet/routes.py',
    'bakery/production.py',
    'orders/invoicing.py',
  ],
  holvet: ['voice/lexicon.json', 'home/map.vue', 'voice/languages.py'],
  yorun: ['lessons/game.ts', 'cards/greek.json', 'sync/progress.ts'],
  drevmark: ['intake/pipeline.py', 'pricing/suggest.py', 'photos/sort.py'],
  kuloterin: ['guide/refresh.py', 'guide/new_city.py', 'guide/reviews.py'],
  tirun: ['reports/morning.py', 'feeds/collector.py', 'risk/daily.py'],
}

const hour = 3600
const day = 24 * hour

/** A moment of a working day, so many days before now: mostly in the late morning and in the afternoon. */
function workingTime(now: number, daysAgo: number, chance: number) {
  const at = (dayOf(now) - Math.floor(daysAgo)) * day + (6 + 11 * chance + Math.sin(4 * Math.PI * chance)) * hour
  return at > now ? at - day : at
}

/** Numbers from 0 to 1 that lie evenly scattered, and are the same ones each time. */
const scattered = (index: number) => (index * 0.618034) % 1

function aimAt({ redo, fix, new: made }: PastWeek, index: number): Aim {
  const place = 100 * scattered(index)
  if (place < redo) return 'redo'
  if (place < redo + fix) return 'fix'
  return place < redo + fix + made ? 'new' : 'know'
}

/** Eight weeks of work that end now. */
export function pastWork(now: number): Work {
  const work: Work = { tasks: [], commits: [] }
  weeks.forEach((week, weekIndex) => {
    const projects = Object.entries(week.tasks).flatMap(([id, count]) => Array.from({ length: count }, () => id))
    projects.forEach((project_id, index) => {
      const chance = scattered(index + 1)
      const at = workingTime(now, 7 * (weeks.length - 1 - weekIndex + chance), scattered(index * 11))
      const task: Task = {
        at,
        project_id,
        topic: topics[project_id]![Math.floor(scattered(index * 3) * topics[project_id]!.length)]!,
        aim: aimAt(week, index),
        seconds: Math.round(week.minutes * 60 * (0.5 + scattered(index * 7))),
        tool_calls: Math.round(week.toolCalls * (0.5 + scattered(index * 5))),
        tokens: Math.round(90_000 * (0.5 + chance)),
      }
      work.tasks.push(task)
      if (task.aim !== 'know' && index % 3 !== 2) work.commits.push(commitOf(task, weekIndex, index))
    })
  })
  return work
}

/** In the first weeks, the same few files are changed again and again. */
function commitOf({ at, project_id, aim }: Task, weekIndex: number, index: number): Commit {
  const own = files[project_id]!
  const reach = Math.min(own.length, 2 + weekIndex)
  const fileAt = (place: number) => own[Math.floor(scattered(place) * reach)]!
  return {
    at,
    project_id,
    aim: aim === 'new' ? 'new' : 'fix',
    files: [...new Set([fileAt(index), fileAt(index * 2 + 1)])],
  }
}

import { randomUUID } from 'node:crypto'
import type { EfficiencyReport, LiveStatus, NewLedgerEntry } from '../../src/wire/efficiency.ts'
import { Refusal } from '../api.ts'
import { dayOf } from '../calendar.ts'
import type { Company } from '../company.ts'
import type { KeptConversation } from '../conversations/conversations.ts'
import { type Naming, reportOn } from './efficiency.ts'
import type { Delivery } from './ledger.ts'
import { type Task, tasksIn, type Work } from './work.ts'
import { weeksOf } from './weeks.ts'

const colors = ['#8b5cf6', '#f59e0b', '#38bdf8', '#10b981', '#f43f5e', '#22d3ee', '#a3e635', '#f472b6']

type Needs = Pick<Company, 'records' | 'projects' | 'conversations' | 'transcripts' | 'outbox'>

/** How the work with the agents goes, and what came of it. */
export function createReports(company: Needs) {
  const deliveries = company.records.shelf<Delivery>('deliveries')
  /** Work that is in no conversation any more, and commits. */
  const past = company.records.shelf<Work>('past_work')

  /** Long conversations are read only when something has changed in them: each start of a page asks for the figures. */
  const counted = new Map<string, { updated_at?: number; tasks: Task[] }>()
  function tasksOf({ id, project_id, title, updated_at }: KeptConversation) {
    const known = counted.get(id)
    if (known && known.updated_at === updated_at) return known.tasks
    const tasks = tasksIn(company.transcripts.read(id), project_id, title)
    counted.set(id, { updated_at, tasks })
    return tasks
  }

  /** What was done in all conversations there ever were. */
  function allWork(): Work {
    const older = past.list()
    const talks = company.projects.list().flatMap(({ id }) => company.conversations.list(id))
    const newer = new Map(talks.flatMap(tasksOf).map((task) => [task.id ?? task, task]))
    return {
      tasks: [...older.flatMap(({ tasks }) => tasks), ...newer.values()],
      commits: older.flatMap(({ commits }) => commits),
    }
  }

  function naming(): Naming {
    const projects = company.projects.list()
    return (id) => {
      const place = projects.findIndex((project) => project.id === id)
      return { name: projects[place]?.name ?? id, color: colors[(place + colors.length) % colors.length]! }
    }
  }

  function report(): EfficiencyReport {
    const delivered = deliveries.list()
    return reportOn(weeksOf(allWork(), delivered, Date.now() / 1000), delivered, naming())
  }

  function enter(entry: NewLedgerEntry, day = dayOf(Date.now() / 1000)) {
    const id = `vl_${randomUUID()}`
    deliveries.put(id, { ...entry, id, day })
  }

  function changeStatus(id: string, live_status: LiveStatus) {
    const delivery = deliveries.get(id)
    if (!delivery) throw new Refusal(404, 'Kütükte böyle bir teslimat yok.')
    deliveries.put(id, { ...delivery, live_status })
  }

  function sendWeekly() {
    const week = report().weekly_focus?.at(-1)
    const lines = week
      ? [
          week.headline,
          `${week.tasks} görev · ${week.net_hours} saat · ${week.value_per_hour} puan/saat`,
          ...week.deliverables.map(({ tier, title }) => `${tier} · ${title}`),
        ]
      : ['Bu hafta kayıtlı çalışma yok.']
    const subject = `Haftalık verimlilik raporu${week ? ` · ${week.date_range}` : ''}`
    company.outbox.send(randomUUID(), { channel: 'telegram', to: 'Kurucu', subject, body: lines.join('\n') })
  }

  return {
    work: allWork,
    report,
    enter,
    changeStatus,
    sendWeekly,
    remember: (work: Work) => past.put(randomUUID(), work),
  }
}

export type Reports = ReturnType<typeof createReports>

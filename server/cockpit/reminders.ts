import { randomUUID } from 'node:crypto'
import type { CockpitReminder, NewReminder } from '../../src/wire/cockpit.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'

type Reminder = CockpitReminder & { id: string }

const isDone = ({ status }: Reminder) => status === 'completed'

/** What is due first comes first, then what has no date, and last what is done. */
const inOrder = (one: Reminder, other: Reminder) =>
  Number(isDone(one)) - Number(isDone(other)) || (one.due_at ?? '9').localeCompare(other.due_at ?? '9')

/** The owner's bills, deadlines and notes to himself. */
export function createReminders({ records }: Pick<Company, 'records'>) {
  const kept = records.shelf<Reminder>('reminders')

  function find(id: string) {
    const reminder = kept.get(id)
    if (!reminder) throw new Refusal(404, 'Böyle bir hatırlatma yok.')
    return reminder
  }

  return {
    find,
    list: (project: string) => kept.list(project).toSorted(inOrder),
    make(reminder: NewReminder, status: 'active' | 'completed' = 'active') {
      const made = { ...reminder, id: `rem_${randomUUID()}`, status }
      kept.put(made.id, made, made.project_id)
      return made
    },
    mark(id: string, status: 'active' | 'completed') {
      const reminder = { ...find(id), status }
      kept.put(id, reminder, reminder.project_id)
      return reminder
    },
    remove: (id: string) => kept.remove(find(id).id),
  }
}

export type Reminders = ReturnType<typeof createReminders>

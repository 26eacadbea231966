import type { Company } from '../company.ts'

export interface Choices {
  /** Whether turns of different conversations run beside each other. */
  queue_execution_mode: 'async_parallel' | 'sequential'
  crm_accordion_open: boolean
}

const defaults: Choices = { queue_execution_mode: 'async_parallel', crm_accordion_open: false }

/** What the user has set for all devices. */
export function createPreferences({ records }: Pick<Company, 'records'>) {
  const kept = records.shelf<Partial<Choices>>('preferences')
  return {
    read: (): Choices => ({ ...defaults, ...kept.get('all') }),
    change: (choices: Partial<Choices>) => kept.put('all', { ...kept.get('all'), ...choices }),
  }
}

export type Preferences = ReturnType<typeof createPreferences>

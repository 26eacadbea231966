import type { CrmContact, ZenTask } from './contract'

/*
 * These conversations carry no context of their own: each prompt begins by telling the agent whom or what it is about.
 */

/** A prompt that has come back once carries its context already. */
export const withContext = (text: string, prefix: string) =>
  text.startsWith('[CRM ') || text.startsWith('[Zen Odası') ? text : (prefix + text).trim()

export function contactTag(contact?: CrmContact | null): string {
  if (!contact?.id) return '[CRM Komuta Merkezi · Sıfır Bağlam]\n\n'
  const { language } = contact
  const facts = [
    contact.full_name || contact.id,
    contact.phone && `Tel: ${contact.phone}`,
    contact.email && `E-posta: ${contact.email}`,
    `Varsayılan Kanal: ${contact.preferred_channel || 'whatsapp'}`,
    `Dil: ${language && language !== 'auto' ? language.toUpperCase() : 'OTOMATİK'}`,
  ]
  return `[CRM Kişi · Sıfır Bağlam: ${facts.filter(Boolean).join(' | ')}]\n\n`
}

export function taskTag(task: ZenTask | null | undefined, projectId: string): string {
  const facts = task
    ? [
        `Görev: ${task.title} (${task.id})`,
        `Proje: ${projectId}`,
        `Mod: ${task.work_mode || 'hybrid'}`,
        task.scheduled_date && `Takvim: ${[task.scheduled_date, task.scheduled_start_time].filter(Boolean).join(' ')}`,
        openSteps(task) && `Açık Adımlar: ${openSteps(task)}`,
      ]
    : [`Proje: ${projectId}`]
  return `[Zen Odası · Sıfır Bağlam | ${facts.filter(Boolean).join(' | ')}]\n\n`
}

const openSteps = ({ checklist = [] }: ZenTask) =>
  checklist
    .filter((step) => !step.done && step.text)
    .slice(0, 5)
    .map((step, index) => `${index + 1}. [${step.action_type || 'adım'}] ${step.text}`)
    .join(' ; ')

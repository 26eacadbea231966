/*
 * Fills the company's stores with samples, once. Conversations come first, each with its
 * transcript, then the devices, reports, reconciliation and reminders, and at last the document
 * files to which a sample answer links.
 */
import { readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Company } from '../company.ts'
import { isoOf, now, tokensFor } from '../chat/turn.ts'
import { plantReconciliation } from '../reconciliation/seed/plant.ts'
import { plantReminders } from '../cockpit/seed/plant.ts'
import { plantReports } from '../reports/seed/plant.ts'
import { plantDevices } from './devices.ts'
import { type Sample, samples } from './samples.ts'

const documents = fileURLToPath(new URL('documents/', import.meta.url))
const hour = 3600
const minute = 60
const model = 'gemini-4-argon'

/** Fills an empty server with sample conversations, devices and a user more. */
export function plantSamples(company: Company) {
  // The samples themselves include conversations in this project, so a later start finds them and
  // plants nothing twice.
  if (company.conversations.list('tovin').length) return
  company.records.together(() => {
    samples.forEach((sample) => plant(company, sample))
    plantDevices(company)
    plantReports(company)
    plantReconciliation(company)
    plantReminders(company)
    // The folder's URL ends in a slash, so the name can be appended directly. The target paths
    // must match the links in the sample conversations.
    for (const name of readdirSync(documents)) company.files.adopt(documents + name, `/root/projects/pendro/${name}`)
  })
}

function plant(
  { conversations, transcripts }: Company,
  { hoursAgo, secondsBetween = minute, exchanges, ...facts }: Sample,
) {
  // The moment at which the conversation counts as ended, in epoch seconds; all other times are
  // counted back from it.
  const endedAt = now() - hoursAgo * hour
  const conversation = conversations.create({
    ...facts,
    subproject_id: facts.subproject_id ?? null,
    custom_title: true,
    created_at: endedAt - exchanges.length * secondsBetween,
    mtime: endedAt,
    last_prompt_at: endedAt,
    last_response_at: endedAt,
    closed_at: facts.is_closed ? endedAt : null,
    msg_count: exchanges.length,
    last_step: exchanges.length,
  })
  exchanges.forEach(({ prompt, answer, thought, toolCalls }, index) => {
    // Two exchanges a minute apart are stamped 120 and 60 seconds before the end. The first stamp
    // thus equals the conversation's created_at, and each answer finishes 20 seconds after its
    // prompt.
    const created_at = isoOf(endedAt - (exchanges.length - index) * secondsBetween)
    const tokens = tokensFor(prompt, answer, 0)
    const step = `step_${index + 1}`
    const asked = { id: `prompt_${index + 1}`, sender: 'user' as const, text: prompt, created_at, model }
    transcripts.write(conversation.id, asked.id, asked)
    transcripts.write(conversation.id, step, {
      id: step,
      sender: 'tovin',
      text: answer,
      thought,
      toolCalls,
      created_at,
      finished_at_iso: isoOf(Date.parse(created_at) / 1000 + 20),
      duration: 20,
      model,
      tokens,
    })
  })
}

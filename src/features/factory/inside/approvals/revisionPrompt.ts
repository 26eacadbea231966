import { getAgent, type FactoryLine } from '@/text/factory/line'
import type { FactoryTask } from '@/wire/factory'

const heading = 'Revizyon Talebi]'

/** Asks for a task's result to be done over. The chat is read back for it, so its first two lines bind. */
export const revisionPrompt = (line: FactoryLine, task: FactoryTask, projectName: string, note: string) =>
  [
    `🎯 [${projectName || 'Proje'} • ${heading}`,
    `📌 Görev: [${task.code}] ${task.title}`,
    `👤 Sorumlu Ajan: ${getAgent(line, task.assignedAgentId).name || 'Uzman'}`,
    `⚠️ Onay Kapısı: ${task.approvalGate?.title || 'Onay'}`,
    '',
    '💬 KULLANICI REVİZYON NOTU:',
    `"${note}"`,
    '',
    'Lütfen bu talep doğrultusunda gerekli güncellemeleri tamamla.',
  ].join('\n')

/** The code of the task that such a prompt sends back; null when the text is none. */
export function revisedTaskIn(text: string): string | null {
  const [first = '', second = ''] = text.trimStart().split('\n', 2)
  if (!first.startsWith('🎯 [') || !first.trimEnd().endsWith(heading)) return null
  return /^📌 Görev: \[([^\]]+)\]/.exec(second)?.[1] ?? null
}

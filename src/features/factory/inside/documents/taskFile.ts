import { getAgent, getTaskDeptName, type FactoryLine } from '@/text/factory/line'
import type { DmsDocument, FactoryTask } from '@/wire/factory'
import { isDone } from '../tasks/progress'

/** What a task has produced, or the sheet that stands in its place until then. */
export function taskFile(line: FactoryLine, task: FactoryTask): DmsDocument {
  if (task.outputDoc) return task.outputDoc
  const { code, title, desc, substeps = [] } = task
  const name = task.expectedFile || `${code.replace('.', '_')}_cikti.md`
  const agent = getAgent(line, task.assignedAgentId)
  const content = [
    `# ${name}`,
    '',
    `**Görev:** [${code}] ${title}`,
    `**Departman:** ${getTaskDeptName(line, code)}`,
    `**Sorumlu Ajan:** ${agent.name} (${agent.roleTitle || 'Koordinatör'})`,
    `**Durum:** ${isDone(task) ? '✓ Tamamlandı' : '⏳ İşlem Bekliyor / Üretim Aşamasında'}`,
    '',
    '---',
    '',
    '### Görev Kapsamı & İcra Hedefleri',
    desc || 'Bu görevin çıktıları ve analiz verileri ilgili ajan tarafından hazırlanıp kütüğe aktarılır.',
    '',
    ...(substeps.length ? ['### Alt Görevler'] : []),
    ...substeps.map((substep) => `- [${isDone(substep) ? 'x' : ' '}] **${substep.code}**: ${substep.title}`),
  ].join('\n')
  return { name, summary: `${code} • ${title} Görev Çıktı Belgesi`, content, standsFor: 'plan' }
}

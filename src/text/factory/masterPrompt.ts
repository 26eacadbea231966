import type { ApprovalGate, FactoryTask } from '@/wire/factory'
import {
  type FactoryLine,
  fileOf,
  getAgent,
  getDownstreamPipeline,
  getPreFlightTasks,
  getTaskDeptName,
  type PipelineStep,
  type PreFlightEntry,
} from './line'

/**
 * The instruction that starts the line at a task. Task cards are read back out of this text, so its wording binds.
 * @param conveyor what the line is called where the prompt is written, in the accusative
 */
export function generateMasterPrompt(line: FactoryLine, task: FactoryTask | null, conveyor: string): string {
  if (!task) return ''
  const agent = getAgent(line, task.assignedAgentId)
  const needed = getPreFlightTasks(line, task)
  return [
    `@Master Orchestrator: ${conveyor} [Görev ${task.code}: ${task.title}] noktasından başlat.`,
    '',
    '📌 BAŞLANGIÇ ADIMI:',
    `• Görev: [${task.code}] ${task.title}`,
    `• Departman: ${getTaskDeptName(line, task.code)}`,
    `• Sorumlu Uzman Ajan: ${agent.name}${agent.title ? ` (${agent.title})` : ''}`,
    `• Mevcut Durum: ${task.status.toUpperCase()}`,
    '',
    '🔗 ÖNKOŞUL & GİRDİ GÜVENCESİ:',
    ...(needed.length ? needed.map(preconditionLine) : ['• Önkoşul Yok (Hattın Bağımsız / İlk Başlangıç İstasyonu)']),
    '',
    '🎯 HEDEF ÇIKTI SÖZLEŞMESİ:',
    `• ${fileContract(task)}`,
    `• ${gateContract(task.approvalGate)}`,
    '',
    '⚡ SIRALI İCRA ZİNCİRİ:',
    ...getDownstreamPipeline(line, task).map(chainLine),
    '',
    `TALİMAT: Bu noktadan itibaren sırayla ilerle. İlk olarak [${task.code}] adımının iş mantığını ve dosya çıktısını üret, ardından ilgili ajanın (${agent.name}) onay kapısını mühürleyip sonraki adıma geç.`,
  ].join('\n')
}

const preconditionLine = ({ code, title, status, file }: PreFlightEntry) =>
  `• [${code}] ${title} ➔ Durum: ${status === 'done' ? '✓ Tamamlandı' : '⏳ Bekliyor'} | Çıktı: ${file ?? 'Dosya yok'}`

function fileContract(task: FactoryTask) {
  const file = fileOf(task)
  if (!file) return 'Dosya Çıktısı: Yok (İçsel İcra)'
  return `Dosya Çıktısı: ${file} (${task.outputDoc ? 'Mevcut/Güncellenecek' : 'Üretilecek'})`
}

const gateContract = (gate?: ApprovalGate | null) =>
  gate ? `Onay Kapısı: ${gate.title} — Yetkili: ${gate.approver}` : 'Onay Kapısı: Gerekmiyor (Otonom)'

const chainLine = ({ stepNum, code, title, agent, file, approval }: PipelineStep) =>
  `  ${stepNum}. [${code}] ${title} (${agent.name}) ➔ ${file ? `Dosya: ${file}` : 'İş Mantığı'} ` +
  (approval ? `| Onay: ${approval.approver}` : '')

/** The instruction with the user's own words under it. */
export const twoLayerPrompt = (directive: string, userText: string) =>
  `${directive}\n\n${'='.repeat(30)}\n💬 KULLANICI EK DİREKTİFİ:\n${userText}`

import type { FactoryApproval } from './createApprovals'

const states = { approved: '✅ Onaylandı', rejected: '✕ Reddedildi', pending: '🛑 Onay Bekliyor' }

interface Subject {
  project: string
  department: string
  agent?: string
  task: string
}

/** How an approval shows in its task's conversation. */
export const approvalCard = (approval: FactoryApproval, { project, department, agent, task }: Subject) =>
  [
    `### 🛡️ Kullanıcı Onayı Talebi: ${approval.title}`,
    '',
    // Two blanks end a line in Markdown.
    `**Proje:** ${project} • **Departman:** ${approval.deptName || department}  `,
    `**Sorumlu Ajan:** ${approval.agentName || agent || 'Uzman Ajan'}  `,
    `**İlgili Görev:** ${task}  `,
    `**Durum:** ${states[approval.status] ?? states.pending}`,
    '',
    '> **Açıklama / Karar Notu:**',
    `> ${approval.text || approval.title}`.replaceAll('\n', '\n> '),
    '',
    '*Bu onay kartı Tovin Yaratım Alanı onay şeridinden bu görevin sohbet başlığı altına kart olarak düşürülmüştür.*',
  ].join('\n')

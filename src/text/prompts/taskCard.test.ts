import { expect, it } from 'vitest'
import { twoLayerPrompt } from '../factory/masterPrompt'
import { extractTaskCardMetaFromText, mergeTaskCardMeta, shownTask } from './taskCard'
import { generalLabels, structuredPrompt } from '../agents/structuredPrompt'

const conveyor = `@Master Orchestrator: Yaratım Alanı konveyörünü [Görev ENG.2: Ödeme akışı] noktasından başlat.
• Departman: **Yazılım**
• Sorumlu Uzman Ajan: Ada Kod (Mimar)

💬 KULLANICI EK DİREKTİFİ:
Testleri unutma.
==============================
⚡ SIRALI İCRA ZİNCİRİ: …`

it('reads a structured task prompt', () => {
  expect(extractTaskCardMetaFromText(conveyor)).toEqual({
    isDualLayerTaskCard: true,
    taskCode: 'ENG.2',
    taskTitle: 'Ödeme akışı',
    agentName: 'Ada Kod',
    agentRole: 'Mimar',
    deptName: 'Yazılım',
    userText: 'Testleri unutma.',
  })
})

it.each([
  ['[Görev 2.1 - Başlık]', { taskCode: '2.1', taskTitle: 'Başlık' }],
  ['• Görev: [Görev 2.1] Başlık', { taskCode: '2.1', taskTitle: 'Başlık' }],
  ['- **Görev Başlığı:** Uzun bir başlık', { taskCode: '', taskTitle: 'Uzun bir başlık' }],
  ['- **Görevli Uzman Ajan:** Ada (Mimar)', { agentName: 'Ada', agentRole: 'Mimar' }],
  ['Sorumlu Ajan: **Ada (Mimar)** ve ekibi', { agentName: 'Ada', agentRole: 'Mimar' }],
  ['Sorumlu Ajan: Ada (Mimar) ve ekibi', { agentName: 'Uzman Ajan', agentRole: '' }],
  ['yalnızca anılıyor', { taskTitle: 'Yapılandırılmış Görev', agentName: 'Uzman Ajan', userText: '' }],
])('reads %s', (line, fields) =>
  expect(extractTaskCardMetaFromText(`Master Orchestrator\n${line}`)).toMatchObject(fields),
)

it.each(['Mete', 'Hulgu (Mobil Mağaza Dağıtımı & Ödeme Geçitleri)'])(
  'reads back what a configured task of %s was sent with',
  (agentName) => {
    const task = {
      agentName,
      agentRole: 'Mağaza Sorumlusu',
      taskTitle: 'Ödeme [taslak] akışı',
      priorityMode: 'Standart',
      scopeTarget: '',
      techParameters: 'P95 < 50 ms',
      rulesAndConstraints: '',
      userCustomData: ' a\nb ',
      dmsDocTitle: 'Plan',
      targetVersion: 'v2.0',
      outputFormat: 'MD',
      liveOutputTarget: 'Akış',
      fieldLabels: generalLabels,
    }
    const prompt = structuredPrompt(task, { name: 'Tovin', envStatus: 'Prod • v1.2.0' }, { name: 'Satış' })
    expect(prompt).toContain('Talimatlar:**\n  a\nb\n\n')
    expect(prompt).toContain(`${generalLabels.scopeLabel}:** Belirtilmedi\n`)
    const userText = 'Önce sözleşmeyi doğrula.\nSonra sor.'
    expect(extractTaskCardMetaFromText(twoLayerPrompt(prompt, userText))).toEqual({
      isDualLayerTaskCard: true,
      taskCode: '',
      taskTitle: 'Ödeme [taslak] akışı',
      agentName,
      agentRole: 'Mağaza Sorumlusu',
      deptName: 'Satış',
      userText,
    })
  },
)

it('takes other texts for what they are', () => {
  expect([extractTaskCardMetaFromText('Merhaba'), extractTaskCardMetaFromText(undefined)]).toEqual([null, null])
})

it('lets what a card carries win, but for its placeholders', () => {
  const read = extractTaskCardMetaFromText(conveyor)!
  expect(mergeTaskCardMeta(read, { taskTitle: 'Yapılandırılmış Görev', agentName: 'Can', deptName: '' })).toEqual({
    ...read,
    agentName: 'Can',
  })
})

it('shows a task as it was handed over, and once it was edited as its text says', () => {
  const taskCardMeta = { taskTitle: 'Ödeme', userText: 'Acele et.' }
  const shown = (text: string, _isEdited = true) =>
    shownTask({ id: 'u1', sender: 'user', text, taskCardMeta, _isEdited })
  expect(shown(conveyor, false)).toBe(taskCardMeta)
  expect(shown(conveyor)).toMatchObject({ taskTitle: 'Ödeme akışı', userText: 'Testleri unutma.' })
  expect(shown('@Master Orchestrator: başla')).toMatchObject({ userText: '' })
  expect(shown('Boş ver')).toBeNull()
})

import { expect, it } from 'vitest'
import { extractTaskCardMetaFromText, mergeTaskCardMeta } from './taskCard'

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

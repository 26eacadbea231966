import { expect, it } from 'vitest'
import type { FactoryTask } from '@/wire/factory'
import { extractTaskCardMetaFromText } from '../prompts/taskCard'
import { filterDocuments, makeCurrent, openingVersion, versionOf } from './dmsDocuments'
import {
  approveTask,
  findTaskByCode,
  getAgentTasks,
  getDepStatusIcon,
  getDownstreamPipeline,
  getPreFlightTasks,
  isPreFlightAllDone,
  resetTask,
} from './line'
import { generateMasterPrompt, twoLayerPrompt } from './masterPrompt'

const task = (code: string, fields: Partial<FactoryTask> = {}): FactoryTask => ({
  id: `t-${code}`,
  code,
  title: `İş ${code}`,
  desc: '',
  status: 'done',
  assignedAgentId: 'ada',
  dependsOn: [],
  unlocks: [],
  ...fields,
})

const gate = (status: string) => ({ required: true, title: 'Kapı', approver: 'Kurucu', status })

function line() {
  const tasks = [
    task('1.1', { unlocks: ['1.2', '1.3'], expectedFile: 'FIKIR.md', outputDoc: { name: 'FIKIR.md', content: 'x' } }),
    task('1.2', { unlocks: ['1.3'], dependsOn: ['1.1'], status: 'running' }),
    task('1.3', {
      unlocks: ['1.1'],
      dependsOn: ['1.1', '1.2', '9.9'],
      status: 'pending',
      approvalGate: gate('locked'),
    }),
    task('1.4', { unlocks: ['1.5'], assignedAgentId: 'kim' }),
    ...[5, 6, 7, 8, 9].map((at) => task(`1.${at}`, { unlocks: [`1.${at + 1}`] })),
  ]
  const department = { id: 'd', name: '1. Kapsam', icon: '🧭', progress: 0, description: '' }
  const ada = { id: 'ada', name: 'Ada', avatar: '🎯', title: 'Mimar', bio: '', focus: '', redLine: '' }
  return {
    departments: [{ ...department, groups: [{ id: 'g', code: 'Grup A', title: '', tasks }] }],
    agents: [{ ...ada, hasPendingApproval: false, lastReport: '', skills: [] }],
  }
}

it.each([
  ['1.1', ['1.1', '1.2', '1.3']], // leads back to its start
  ['1.4', ['1.4', '1.5', '1.6', '1.7', '1.8']],
  ['1.9', ['1.9']], // unlocks a task that does not exist
])('follows the line from %s', (code, chain) => {
  const all = line()
  expect(getDownstreamPipeline(all, findTaskByCode(all, code)).map((step) => step.code)).toEqual(chain)
})

it('lists what a task needs, also what nobody knows', () => {
  const all = line()
  const last = findTaskByCode(all, '1.3')
  expect(getPreFlightTasks(all, last)).toMatchObject([
    { title: 'İş 1.1', status: 'done', file: 'FIKIR.md', agent: { name: 'Ada' } },
    { status: 'running', file: null },
    { title: 'Önkoşul Görevi', status: 'pending', agent: null },
  ])
  expect(isPreFlightAllDone(all, last)).toBe(false)
  expect(isPreFlightAllDone(all, findTaskByCode(all, '1.1'))).toBe(true)
  expect(['1.1', '1.2', '1.3', '9.9'].map((code) => getDepStatusIcon(all, code))).toEqual(['✓', '⚙', '⏳', '•'])
})

it('writes a prompt whose parts a task card finds again', () => {
  const all = line()
  const prompt = generateMasterPrompt(all, findTaskByCode(all, '1.3'), 'Yaratım Alanı konveyörünü')
  expect(extractTaskCardMetaFromText(twoLayerPrompt(prompt, 'Acele et.'))).toEqual({
    isDualLayerTaskCard: true,
    taskCode: '1.3',
    taskTitle: 'İş 1.3',
    agentName: 'Ada',
    agentRole: 'Mimar',
    deptName: '1. Kapsam',
    userText: 'Acele et.',
  })
  expect(prompt.split('\n').slice(6, 21)).toEqual([
    '• Mevcut Durum: PENDING',
    '',
    '🔗 ÖNKOŞUL & GİRDİ GÜVENCESİ:',
    '• [1.1] İş 1.1 ➔ Durum: ✓ Tamamlandı | Çıktı: FIKIR.md',
    '• [1.2] İş 1.2 ➔ Durum: ⏳ Bekliyor | Çıktı: Dosya yok',
    '• [9.9] Önkoşul Görevi ➔ Durum: ⏳ Bekliyor | Çıktı: Dosya yok',
    '',
    '🎯 HEDEF ÇIKTI SÖZLEŞMESİ:',
    '• Dosya Çıktısı: Yok (İçsel İcra)',
    '• Onay Kapısı: Kapı — Yetkili: Kurucu',
    '',
    '⚡ SIRALI İCRA ZİNCİRİ:',
    '  1. [1.3] İş 1.3 (Ada) ➔ İş Mantığı | Onay: Kurucu',
    '  2. [1.1] İş 1.1 (Ada) ➔ Dosya: FIKIR.md ',
    '  3. [1.2] İş 1.2 (Ada) ➔ İş Mantığı ',
  ])
})

it('resets only a gate that was passed', () => {
  const asked = task('1', { approvalGate: gate('revision_requested') })
  const passed = task('2', { approvalGate: gate('waiting') })
  approveTask(passed)
  expect(passed.approvalGate?.status).toBe('approved')
  for (const one of [asked, passed]) resetTask(one)
  expect([asked, passed].map((one) => [one.status, one.approvalGate?.status])).toEqual([
    ['pending', 'revision_requested'],
    ['pending', 'waiting'],
  ])
})

it("hands out an agent's tasks as copies that share what they hold", () => {
  const all = line()
  const [copy] = getAgentTasks(all, 'kim')
  expect(copy).toMatchObject({ code: '1.4', deptId: 'd', deptName: '1. Kapsam' })
  expect(copy).not.toBe(findTaskByCode(all, '1.4'))
})

it('shows the version that was asked for and makes an older one current', () => {
  const version = (text: string, isCurrent: boolean) => ({
    version: text,
    isCurrent,
    author: 'Ada',
    date: '',
    summary: '',
    content: text,
  })
  const plan = { name: 'PLAN.md', dept: 'Kapsam', versions: [version('v2.0', true), version('v1.0', false)] }
  makeCurrent(plan, 'v1.0')
  expect(openingVersion(plan)).toBe('v2.0')
  expect(versionOf(line(), plan, 'v2.0').isCurrent).toBe(false)
  expect(versionOf(line(), plan, 'v9').version).toBe('v2.0')
  expect(versionOf(line(), { name: 'X' }, '')).toMatchObject({ version: 'v1.0', author: 'Tovin Ajanı' })
  expect(filterDocuments([plan, { name: 'X' }], 'KAPSAM')).toEqual([plan])
})

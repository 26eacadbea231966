// @vitest-environment happy-dom
import { effectScope, nextTick, reactive, ref } from 'vue'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { findTaskByCode, resetTask, tasksOf } from '@/text/factory/line'
import { generateMasterPrompt, twoLayerPrompt } from '@/text/factory/masterPrompt'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import { createKeptApprovals } from '../approvals/keptApprovals'
import { revisionPrompt } from '../approvals/revisionPrompt'
import { getInitialAgentsList } from '../seed/roster'
import { getInitialDepartments } from '../seed/departments/departments'
import { complete } from '../tasks/changes'
import { createChatSync } from './createChatSync'
import { createPromptReader } from './promptReading'

let scope: ReturnType<typeof effectScope>
beforeEach(() => {
  localStorage.clear()
  scope = effectScope()
})
afterEach(() => scope.stop())

let number = 0
const ask = (text: string): ChatMessage => ({ id: `u${++number}`, sender: 'user', text })
const answer = (text = 'Tamam.', more: Partial<ChatMessage> = {}): ChatMessage => ({
  id: `t${++number}`,
  sender: 'tovin',
  text,
  ...more,
})

const readPrompt = createPromptReader(getInitialDepartments().flatMap(tasksOf))
const line = () => reactive({ departments: getInitialDepartments(), agents: getInitialAgentsList() })
const start = (code: string, note = '') => {
  const all = line()
  const prompt = generateMasterPrompt(all, findTaskByCode(all, code), 'Yaratım Alanı konveyörünü')
  return ask(note ? twoLayerPrompt(prompt, note) : prompt)
}
const sendBack = (code: string) => ask(revisionPrompt(line(), findTaskByCode(line(), code)!, 'Tovin', 'Kısalt.'))

function follow(...transcript: ChatMessage[]) {
  const messages = ref(transcript)
  const all = line()
  const page = { conversations: { messages }, server: { now: () => Date.now() } } as unknown as Workspace
  const factory = { line: all, project: { id: 'tovin' }, readPrompt, keptApprovals: createKeptApprovals() }
  const sync = scope.run(() => createChatSync(page, factory))!
  const task = (code: string) => findTaskByCode(all, code)!
  const states = (...codes: string[]) =>
    codes.map((code) => `${task(code).status} ${task(code).approvalGate!.status}`).join(', ')
  async function say(...more: ChatMessage[]) {
    messages.value.push(...more)
    await nextTick()
  }
  return { messages, task, states, say, ...sync }
}

it.each<[string, ChatMessage[], string]>([
  ['a started task while its answer comes', [start('1.2'), answer('', { isStreaming: true })], 'running pending'],
  ['a started task without an answer yet', [start('1.2')], 'running pending'],
  ['a finished answer', [start('1.2'), answer()], 'done approved'],
  ['an answer behind another prompt', [start('1.2'), ask('Bir de hava?'), answer()], 'done approved'],
  ['a stopped answer', [start('1.2'), answer('Yarım\n\n*(Kullanıcı tarafından durduruldu)*')], 'pending pending'],
  ['a failed answer', [start('1.2'), answer('Yarım\n\n❌ **Hata:** Disk dolu.')], 'pending pending'],
  ['one that could not be taken up again', [start('1.2'), answer('❌ Ağ bağlantısı hatası: yok')], 'pending pending'],
  ['an approval laid into the chat', [start('1.2'), answer('Onay', { _isApprovalCard: true })], 'running pending'],
  [
    'an approval behind what failed',
    [start('1.2'), answer(''), answer('Onay', { _isApprovalCard: true })],
    'pending pending',
  ],
  ['an answer that broke off', [start('1.2'), answer('Yarım', { can_resume: true })], 'pending pending'],
  [
    'one that was taken up again',
    [start('1.2'), answer('Yarım'), answer('', { isStreaming: true })],
    'running pending',
  ],
  ['the same by a prompt', [start('1.2'), answer('', {}), ask('Devam et'), answer()], 'done approved'],
  ['another question after a failure', [start('1.2'), answer(''), ask('Hava nasıl?'), answer()], 'pending pending'],
  ['a typed code', [ask('[1.2] ile başla'), answer()], 'done approved'],
  ['a typed title', [ask('PAZAR, RAKİP & multimodal tersine mühendislik yap'), answer()], 'done approved'],
  ['a typed yes', [ask('1.2 onaylıyorum')], 'done approved'],
  ['a typed no', [ask('1.2 onaylamıyorum')], 'pending pending'],
  ['a question', [ask('1.2 onaylandı mı?')], 'pending pending'],
  ['a yes to another number', [ask('11.2 onayla')], 'pending pending'],
  ['a yes under a generated prompt', [start('1.1', '1.2 onayla')], 'done approved'],
  ['a typed wish for changes', [start('1.2'), answer(), ask('1.2 revize et')], 'done revision_requested'],
  ['a task sent back', [start('1.2'), answer(), sendBack('1.2'), answer()], 'waiting_approval revision_requested'],
  [
    'one sent back from its agent’s desk',
    [start('1.2'), ask('@Görkem 1.2 revize et • Pazar, Rakip & Multimodal Tersine Mühendislik: kısalt'), answer()],
    'waiting_approval revision_requested',
  ],
  ['one approved after that', [start('1.2'), answer(), sendBack('1.2'), answer(), ask('1.2 onayla')], 'done approved'],
])('follows %s', (_name, transcript, state) => {
  expect(follow(...transcript).states('1.2')).toBe(state)
})

it.each([
  [true, 'revize et, revize edin, revize eder misin?, revize edebilir misin?, revize edilsin, revize edelim'],
  [true, 'revize edilecek, revize ettir, revizyon iste, revizyonu hazırla, revizyon gerek, revizyon notu: kısalt'],
  [true, 'düzelt, düzeltir misin?, düzeltilsin, düzeltelim, düzelttir, düzeltme istiyorum'],
  [false, 'revize edildi mi?, revize edilmiş, revize ettin mi?, revize ettim, revize ettik, revize ediyor musun?'],
  [false, 'revize edilecek mi?, revizyon bitti mi?, revizyonu hazır mı?, revizyon yapıldı'],
  [false, 'düzeltildi, düzeltilmiş mi?, düzelttin mi?, düzelttim, düzeltiliyor mu?, düzeltmeler tamamlandı mı?'],
])('tells a wish for changes from a report or a question: %s for %s', (isWish, phrases) => {
  const isRead = (phrase: string) => readPrompt(`Görev 1.2 ${phrase}`).revises.has('1.2') === isWish
  expect(phrases.split(', ').filter((phrase) => !isRead(phrase))).toEqual([])
})

it('counts only the task at which a generated prompt starts, though it names many', () => {
  const { states, task } = follow(start('1.2'), answer('# Rakipler'))
  expect(states('1.1', '1.3', '1.4')).toBe('pending pending, pending pending, pending pending')
  expect(task('1.2').substeps!.every(({ status }) => status === 'done')).toBe(true)
  expect(task('1.2').outputDoc).toMatchObject({ name: 'COMPETITOR_RADAR.md', author: 'Görkem', content: '# Rakipler' })
})

it('leaves a task that was changed by hand until the chat comes back to it', async () => {
  const { say, states, changeByHand, task } = follow(start('1.2'), answer())
  changeByHand(task('1.2'), resetTask)
  await say(ask('Hava nasıl?'), answer())
  expect(states('1.2')).toBe('pending waiting')
  await say(start('1.2'), answer())
  expect(states('1.2')).toBe('done approved')
})

it('keeps an approval over the next opening, until something else is asked for', async () => {
  const at = (time: number, message: ChatMessage) => ({ ...message, created_at: new Date(time).toISOString() })
  const now = Date.now()
  const transcript = [at(now - 2000, start('1.2')), answer(), at(now - 1000, sendBack('1.2')), answer()]
  const before = follow(...transcript)
  expect(before.states('1.2')).toBe('waiting_approval revision_requested')
  before.changeByHand(before.task('1.2'), complete)
  expect(follow(...transcript).states('1.2')).toBe('done approved')
  const later = at(now + 60_000, sendBack('1.2'))
  expect(follow(...transcript, later).states('1.2')).toBe('waiting_approval revision_requested')
  before.changeByHand(before.task('1.2'), resetTask)
  expect(follow(...transcript).states('1.2')).toBe('waiting_approval revision_requested')
})

it('is not disturbed by the growing text of an answer', async () => {
  const { messages, task } = follow(start('1.2'), answer('', { isStreaming: true }))
  task('1.2').status = 'pending'
  messages.value[1]!.text += 'Bir'
  await nextTick()
  expect(task('1.2').status).toBe('pending')
  messages.value[1]!.isStreaming = false
  await nextTick()
  expect(task('1.2').status).toBe('done')
})

it.each([
  ['sent back', [sendBack('1.2'), answer('Yeni')], 'Yeni'],
  ['begun again', [start('1.2'), answer('Yeni')], 'Yeni'],
  ['sent back, with a word more', [sendBack('1.2'), ask('Görev 1.2 kısa olsun'), answer('Yeni')], 'Yeni'],
  ['sent back in vain', [sendBack('1.2'), answer('')], 'Eski'],
  ['approved in words', [ask('Görev 1.2 onayla'), answer('Olur.')], 'Eski'],
])('shows the newest outcome as the file of a task that was %s', (_name, more, content) => {
  const { task } = follow(start('1.2'), answer('Eski'), ...more, ask('Hava nasıl?'), answer('Güneşli'))
  expect(task('1.2').outputDoc!.content).toBe(content)
})

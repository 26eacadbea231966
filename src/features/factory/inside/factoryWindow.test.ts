// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, defineComponent, h, watch } from 'vue'
import { createWorkspace } from '@/main/createWorkspace'
import type { FactoryFeature } from '@/wire/factory'
import { provideWorkspace } from '@/workspace'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { provideFactoryWindow } from './createFactoryWindow'

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.spyOn(console, 'warn').mockReturnValue()
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  localStorage.clear()
  sessionStorage.clear()
})

const feature = (id: string, ...statuses: string[]): FactoryFeature => ({
  id,
  code: id.toUpperCase(),
  project_id: 'tovin',
  title: id,
  status: 'in_progress',
  steps: statuses.map((status, at) => ({ id: `${id}${at}`, code: `S${at}`, title: '', status })),
})

async function open(routes: Record<string, unknown> = {}) {
  const net = fakeNetwork(routes)
  const workspace = createWorkspace(net.network)
  async function show() {
    let factory!: ReturnType<typeof provideFactoryWindow>
    const app = createApp(defineComponent({ setup: () => ((factory = provideFactoryWindow()), () => h('p')) }))
    provideWorkspace(app, workspace)
    app.mount(document.createElement('div'))
    await vi.advanceTimersByTimeAsync(50)
    return { factory, close: () => app.unmount() }
  }
  return { ...net, workspace, show, ...(await show()) }
}

/** Takes each step of a feature where the server would. */
function stepping(features: FactoryFeature[], refused: string[] = []) {
  const kept = structuredClone(features)
  return {
    'GET /api/factory/features': () => ({ ok: true, features: structuredClone(kept) }),
    'POST /api/factory/feature-run-step': ({ body }: { body: { feature_id: string; step_code: string } }) => {
      if (refused.includes(body.step_code)) return { status: 409, body: { detail: 'Testler kırmızı.' } }
      const found = kept.find(({ id }) => id === body.feature_id)!
      found.steps!.find(({ code }) => code === body.step_code)!.status = 'passed'
      return { ok: true, feature: structuredClone(found) }
    },
  }
}

it('runs a sprint on the feature at which it began, without what has passed meanwhile', async () => {
  const { factory, sent } = await open(
    stepping([feature('a', 'passed', 'waiting', 'waiting', 'waiting'), feature('b', 'waiting')]),
  )
  const { sprints } = factory
  const running = sprints.runAutonomousFeatureSprint()
  sprints.selectFeature({ id: 'b' } as FactoryFeature)
  await vi.advanceTimersByTimeAsync(650)
  sprints.selectFeature({ id: 'a' } as FactoryFeature)
  await sprints.runFeatureStep('S2')
  sprints.selectFeature({ id: 'b' } as FactoryFeature)
  await vi.advanceTimersByTimeAsync(2000)
  await running
  const ran = sent('POST /api/factory/feature-run-step').map(({ body }) => `${body.feature_id} ${body.step_code}`)
  expect(ran).toEqual(['a S1', 'a S2', 'a S3'])
  expect(sprints.featureToast).toBe('🎉 A tüm sprint adımlarını başarıyla geçti! Staging hazır.')
})

it('names the steps that failed, and tells it on the page when the factory is closed', async () => {
  const { close, factory, workspace } = await open(stepping([feature('a', 'waiting', 'waiting')], ['S0']))
  const { sprints } = factory
  await Promise.all([sprints.runAutonomousFeatureSprint(), vi.advanceTimersByTimeAsync(2000)])
  expect([sprints.featureToast, factory.pipelineToast]).toEqual(Array(2).fill(expect.stringContaining('[S0] Testler')))
  expect(sprints.selectedFeature!.steps!.map(({ status }) => status)).toEqual(['waiting', 'passed'])
  const again = sprints.runAutonomousFeatureSprint()
  close()
  await Promise.all([again, vi.advanceTimersByTimeAsync(2000)])
  expect(workspace.toast.updateGuideToast.value).toContain('[S0]')
})

it('holds a sprint up while the line is down, and runs no step again that is at work or done', async () => {
  const kept = feature('a', 'waiting', 'waiting', 'waiting')
  const steps = kept.steps!
  const asked: string[] = []
  let isDown = false
  const goDown = (forMs: number) => {
    isDown = true
    setTimeout(() => (isDown = false), forMs)
  }
  const lost = { status: 503, body: null }
  const { factory } = await open({
    'GET /api/factory/features': () => (isDown ? lost : { ok: true, features: [structuredClone(kept)] }),
    'POST /api/factory/feature-run-step': ({ body }: { body: { step_code: string } }) => {
      const code = body.step_code
      const step = steps.find((one) => one.code === code)!
      asked.push(code)
      // The first never arrives, and of the second the answer is lost while it is at work.
      if (code === 'S0' && asked.length === 1) return (goDown(5000), lost)
      if (code === 'S1') {
        step.status = 'running'
        setTimeout(() => (step.status = 'passed'), 4000)
        return (goDown(1500), lost)
      }
      step.status = 'passed'
      return { ok: true, feature: structuredClone(kept) }
    },
  })
  const running = factory.sprints.runAutonomousFeatureSprint()
  await vi.advanceTimersByTimeAsync(3000)
  expect(factory.sprints).toMatchObject({ isSprintRunning: true, featureToast: expect.stringContaining('bekleniyor') })
  await Promise.all([running, vi.advanceTimersByTimeAsync(20_000)])
  expect(asked).toEqual(['S0', 'S0', 'S1', 'S2'])
  expect(factory.sprints.selectedFeature!.steps!.map(({ status }) => status)).toEqual(Array(3).fill('passed'))
})

it('shows a sprint that was left running, and runs no second one beside it', async () => {
  const { close, factory, sent, show } = await open(stepping([feature('a', 'waiting', 'waiting')]))
  const running = factory.sprints.runAutonomousFeatureSprint()
  close()
  const { sprints } = (await show()).factory
  expect(sprints.isSprintRunning).toBe(true)
  await Promise.all([running, sprints.runAutonomousFeatureSprint(), vi.advanceTimersByTimeAsync(2000)])
  expect(sent('POST /api/factory/feature-run-step')).toHaveLength(2)
  expect(sprints.selectedFeature!.steps!.map(({ status }) => status)).toEqual(['passed', 'passed'])
  expect(sprints.isSprintRunning).toBe(false)
})

it('follows a step that another page has begun, also after a look that got no answer', async () => {
  const looks = [feature('a', 'running'), null, feature('a', 'passed')]
  const { factory } = await open({
    'GET /api/factory/features': () => {
      const one = looks.shift()
      return one ? { ok: true, features: [one] } : { status: 502, body: null }
    },
  })
  const status = () => factory.sprints.selectedFeature!.steps![0]!.status
  await vi.advanceTimersByTimeAsync(5000)
  expect(status()).toBe('running')
  await vi.advanceTimersByTimeAsync(5000)
  expect(status()).toBe('passed')
})

it('goes on saying that the sprints could not be read while it looks again by itself', async () => {
  const { factory, sent } = await open({ 'GET /api/factory/features': { status: 502, body: null } })
  const change = vi.fn()
  watch(() => factory.sprints.featuresState, change, { flush: 'sync' })
  await vi.advanceTimersByTimeAsync(5000)
  expect(sent('GET /api/factory/features')).toHaveLength(2)
  expect([factory.sprints.featuresState, change.mock.calls]).toEqual(['failed', []])
})

it.each([
  ['the network is back', () => window.dispatchEvent(new Event('online'))],
  ['somebody comes back to it', () => document.dispatchEvent(new Event('visibilitychange'))],
])('reads the project again when %s', async (_, comeBack) => {
  let isDown = true
  const { factory } = await open({
    'GET /api/factory/features': () => (isDown ? { status: 502, body: null } : { ok: true, features: [feature('a')] }),
  })
  expect(factory.sprints.featuresState).toBe('failed')
  isDown = false
  comeBack()
  await vi.advanceTimersByTimeAsync(50)
  expect(factory.sprints).toMatchObject({ featuresState: 'ready', selectedFeature: { id: 'a' } })
})

it('keeps what stands when somebody comes back without a line, and the version that he has chosen', async () => {
  const versions = ['v2.0', 'v1.0'].map((version) => ({ version, isCurrent: version === 'v2.0' }))
  const read = { ok: true, files: [{ name: 'A.md', version: 'v2.0', versions }] }
  const agent = { id: 'rota', name: 'Rota' }
  const { factory, routes, workspace } = await open({
    'GET /api/factory/project-dms': () => structuredClone(read),
    'GET /api/factory/project-agents': { ok: true, agents: [agent] },
  })
  const { documents, roster } = factory
  const comeBack = () => {
    document.dispatchEvent(new Event('visibilitychange'))
    return vi.advanceTimersByTimeAsync(50)
  }
  documents.previewDocument(documents.dmsFilesCatalog[0]!)
  vi.spyOn(workspace.questions, 'ask').mockResolvedValue(true)
  await documents.rollbackToVersion('v1.0')
  await comeBack()
  expect(documents.dmsFilesCatalog[0]!.version).toBe('v1.0')
  for (const route of Object.keys(routes)) delete routes[route]
  await comeBack()
  expect([documents.dmsFilesCatalog.length, roster.projectOperationalAgents[0]!.id]).toEqual([1, 'rota'])
})

it('says why a feature could not be created, and keeps what was typed', async () => {
  const { factory } = await open({ 'POST /api/factory/feature-create': { ok: false, detail: 'Proje dolu.' } })
  factory.sprints.openNewFeatureDialog()
  factory.sprints.newFeatureForm.title = 'Yeni'
  await factory.sprints.submitNewFeature()
  expect(factory.sprints).toMatchObject({ showNewFeatureModal: true, intakeError: 'Proje dolu.' })
  factory.sprints.showNewFeatureModal = false
  factory.sprints.openNewFeatureDialog()
  expect(factory.sprints.newFeatureForm.title).toBe('Yeni')

  factory.sprints.newFeatureForm.title = 'Vazgeçtim'
  factory.sprints.cancelNewFeature()
  factory.sprints.openNewFeatureDialog()
  expect(factory.sprints.newFeatureForm.title).toBe('')
})

it('keeps the words of a feature until the server has taken them, whatever happens to its form meanwhile', async () => {
  const answers: ((answer: object) => void)[] = []
  const { close, factory, sent, show } = await open({
    'POST /api/factory/feature-create': () => new Promise((resolve) => answers.push(resolve)),
  })
  const { sprints } = factory
  const refused = { ok: false, detail: 'Proje dolu.' }
  const send = (title: string) => {
    sprints.openNewFeatureDialog()
    sprints.newFeatureForm.title = title
    return sprints.submitNewFeature()
  }
  const first = send('Yeni')
  sprints.showNewFeatureModal = false
  sprints.openNewFeatureDialog()
  await sprints.submitNewFeature()
  expect(sent('POST /api/factory/feature-create')).toHaveLength(1)
  answers.shift()!(refused)
  await first
  expect(sprints).toMatchObject({ newFeatureForm: { title: 'Yeni' }, isSubmitting: false, intakeError: 'Proje dolu.' })

  const again = send('Yeni')
  sprints.cancelNewFeature()
  const other = send('Başka')
  answers.shift()!(refused)
  await again
  expect(factory.pipelineToast).toBe('⚠️ Yeni: Proje dolu.')
  sprints.newFeatureForm.description = 'Sonra yazılan'
  answers.shift()!({ ok: true, feature: feature('b') })
  await other
  expect(sprints).toMatchObject({ showNewFeatureModal: true, newFeatureForm: { description: 'Sonra yazılan' } })
  sprints.cancelNewFeature()
  sprints.openNewFeatureDialog()
  expect(sprints.newFeatureForm.title).toBe('Yeni')

  const late = sprints.submitNewFeature()
  sprints.cancelNewFeature()
  answers.shift()!(refused)
  await late
  expect(sprints.showNewFeatureModal).toBe(false)

  sprints.openNewFeatureDialog()
  void sprints.submitNewFeature()
  close()
  const next = (await show()).factory.sprints
  next.openNewFeatureDialog()
  expect(next).toMatchObject({ showNewFeatureModal: true, isSubmitting: true })
  answers.shift()!({ ok: true, feature: feature('c') })
  await vi.waitFor(() => expect(next.showNewFeatureModal).toBe(false))
})

it('keeps a feature that was begun beyond the end of the page, and knows that one on its way may have been created', async () => {
  const { factory } = await open({ 'POST /api/factory/feature-create': () => new Promise(() => {}) })
  factory.sprints.startSprintFromWorkflow(factory.sprints.coreWorkflows[0])
  factory.sprints.openNewFeatureDialog()
  Object.assign(factory.sprints.newFeatureForm, { title: 'Yarım', project_id: 'pendro' })
  void factory.sprints.submitNewFeature()

  const { sprints } = (await open({ 'POST /api/factory/feature-create': { ok: true, feature: feature('a') } })).factory
  sprints.openNewFeatureDialog()
  expect(sprints).toMatchObject({ newFeatureForm: { title: 'Yarım', project_id: 'pendro' }, isSubmitting: false })
  expect(sprints.intakeError).toContain('İşlem yine de yapılmış olabilir')
  await sprints.submitNewFeature()

  const next = (await open()).factory.sprints
  next.openNewFeatureDialog()
  expect(next.newFeatureForm.title).toBe('')
})

it('lists a new feature once, and takes nobody along who has left its form', async () => {
  const listed = { 'GET /api/factory/features': { ok: true, features: [feature('a'), feature('b')] } }
  const { factory } = await open({ ...listed, 'POST /api/factory/feature-create': { ok: true, feature: feature('b') } })
  const { place, sprints } = factory
  sprints.openNewFeatureDialog()
  sprints.newFeatureForm.title = 'b'
  const sending = sprints.submitNewFeature()
  sprints.showNewFeatureModal = false
  await sending
  expect(sprints.featuresList.map(({ id }) => id)).toEqual(['b', 'a'])
  expect([sprints.selectedFeature!.id, place.activeView]).toEqual(['a', 'departments'])
  expect(factory.pipelineToast).toContain('✨ B başarıyla oluşturuldu!')
})

it('reads what became of a feature whose answer was lost, as soon as the line is back', async () => {
  const { factory, routes, sent, workspace } = await open({
    'GET /api/factory/features': { ok: true, features: [feature('a')] },
  })
  const answer = vi.spyOn(workspace.questions, 'ask').mockResolvedValueOnce(false)
  await factory.sprints.featureGoLive()
  expect(sent('POST /api/factory/feature-go-live')).toEqual([])
  answer.mockResolvedValueOnce(true)
  const looks = [
    { status: 502, body: null },
    { ok: true, features: [{ ...feature('a'), status: 'live' }] },
  ]
  routes['GET /api/factory/features'] = () => looks.shift()
  await factory.sprints.featureGoLive()
  expect(factory.sprints.featureToast).toMatch(/Canlıya alma: .*yine de yapılmış olabilir/)
  await vi.advanceTimersByTimeAsync(5000)
  expect(factory.sprints.selectedFeature!.status).toBe('live')
})

it('keeps a card of what was sent to the chat, but not of what was refused', async () => {
  const { factory, workspace } = await open()
  const [first, second] = factory.line.departments[0]!.groups[0]!.tasks
  const outcomes = ['refused', 'sent'] as const
  const sendPrompt = vi.spyOn(workspace.composer, 'sendPrompt')
  for (const outcome of outcomes)
    sendPrompt.mockResolvedValueOnce({ outcome, conversationId: 'a', cardId: null, detail: '' })
  for (const task of [first!, second!]) {
    factory.runner.openMasterRunner(task)
    await factory.runner.sendDualPromptToChat(task)
  }
  expect(factory.runner.chatFeed.map(({ taskCode }) => taskCode)).toEqual(['1.2'])
})

it('approves a card in the line of the project that it was sent in', async () => {
  const { factory, show, workspace } = await open()
  vi.spyOn(workspace.composer, 'sendPrompt').mockResolvedValue({
    outcome: 'sent',
    conversationId: 'a',
    cardId: null,
    detail: '',
  })
  const first = ({ line }: typeof factory) => line.departments[0]!.groups[0]!.tasks[0]!
  factory.runner.openMasterRunner(first(factory))
  await factory.runner.sendDualPromptToChat(first(factory))
  workspace.factory.workOn('pendro')
  const pendro = (await show()).factory
  const [card] = pendro.runner.chatFeed
  expect([card!.project.id, pendro.runner.isOnShow(card!)]).toEqual(['tovin', false])
  pendro.runner.approveFromChat(card!)
  expect([first(pendro).status, card!.approvalRequired]).toEqual(['pending', false])
})

it('keeps what was typed when a step back closes the window, each text with its task', async () => {
  const { close, factory, show } = await open()
  const write = ({ approvals, line, roster, runner, sprints }: typeof factory, words?: string) => {
    const [one, other] = line.departments[0]!.groups[0]!.tasks
    runner.openMasterRunner(one!)
    approvals.openTaskApproval(one!)
    sprints.openNewFeatureDialog()
    if (words) runner.userPromptInput = approvals.revisionFeedbackText = roster.message = words
    if (words) sprints.newFeatureForm.title = words
    const kept = [runner.userPromptInput, approvals.revisionFeedbackText, roster.message, sprints.newFeatureForm.title]
    runner.openMasterRunner(other!)
    approvals.openTaskApproval(other!)
    return [...kept, runner.userPromptInput, approvals.revisionFeedbackText]
  }
  write(factory, 'Yarım')
  close()
  expect(write((await show()).factory)).toEqual(['Yarım', 'Yarım', 'Yarım', 'Yarım', '', ''])
})

it('keeps a feature that was begun in its project', async () => {
  const { factory, workspace } = await open()
  const { sprints } = factory
  sprints.openNewFeatureDialog()
  sprints.newFeatureForm.title = 'Yarım'
  workspace.factory.workOn('pendro')
  sprints.openNewFeatureDialog()
  expect(sprints.newFeatureForm).toMatchObject({ project_id: 'pendro', title: '' })
  workspace.factory.workOn('tovin')
  sprints.openNewFeatureDialog()
  expect(sprints.newFeatureForm).toMatchObject({ project_id: 'tovin', title: 'Yarım' })
})

it('sends a task back once, and keeps the next note, however long its conversation is looked for', async () => {
  const { factory, workspace } = await open()
  const { approvals } = factory
  const task = factory.line.departments[0]!.groups[0]!.tasks[1]!
  const answers: ((outcome: 'sent' | 'refused') => void)[] = []
  const sendPrompt = vi
    .spyOn(workspace.composer, 'sendPrompt')
    .mockImplementation(
      () =>
        new Promise((resolve) =>
          answers.push((outcome) => resolve({ outcome, conversationId: null, cardId: null, detail: '' })),
        ),
    )
  const ask = (note: string) => {
    approvals.openTaskApproval(task)
    approvals.revisionFeedbackText = note
    return [approvals.requestTaskRevision(task), approvals.requestTaskRevision(task)]
  }
  const first = ask('Kısalt')
  approvals.openTaskApproval(task)
  approvals.revisionFeedbackText = 'Bir de'
  expect(task.approvalGate).toMatchObject({ status: 'revision_requested', revisionNote: 'Kısalt' })
  answers[0]!('sent')
  await Promise.all(first)
  expect([sendPrompt.mock.calls.length, approvals.revisionFeedbackText]).toEqual([1, 'Bir de'])
  expect(factory.pipelineToast).toContain('[1.2] için revizyon talebi sohbete iletildi.')
})

it.each([
  ['is read', () => new Promise(() => {}), 'reading'],
  ['is refused', { status: 403, body: { detail: 'Olmaz.' } }, 'failed'],
])('shows examples as such while a project’s archive %s', async (_, answer, state) => {
  const { factory, workspace } = await open({
    'GET /api/factory/project-dms': ({ query }: { query: URLSearchParams }) =>
      query.get('project_id') === 'tovin'
        ? { ok: true, files: [{ name: 'A.md' }] }
        : typeof answer === 'function'
          ? answer()
          : answer,
  })
  const { documents } = factory
  expect([documents.fileCount, documents.dmsFilesCatalog[0]!.standsFor]).toEqual([1, undefined])
  workspace.factory.workOn('pendro')
  await vi.advanceTimersByTimeAsync(50)
  expect([documents.archiveState, documents.fileCount, documents.dmsFilesCatalog.length]).toEqual([state, '—', 15])
  expect(documents.dmsFilesCatalog.every(({ standsFor }) => standsFor === 'example')).toBe(true)
})

it('shows only what belongs to the project on show', async () => {
  let answerFirst!: (body: unknown) => void
  const files = (name: string) => ({ ok: true, files: [{ name }, { code: 'DOC-7' }] })
  const agent = { id: 'rota', name: 'Rota', skills: [], hasPendingApproval: true }
  const { factory, show, workspace } = await open({
    'GET /api/factory/project-dms': ({ query }: { query: URLSearchParams }) =>
      query.get('project_id') === 'tovin' ? new Promise((resolve) => (answerFirst = resolve)) : files('B.md'),
    'GET /api/factory/project-agents': { ok: true, agents: [agent] },
  })
  workspace.factory.workOn('pendro')
  await vi.advanceTimersByTimeAsync(50)
  answerFirst(files('A.md'))
  await vi.advanceTimersByTimeAsync(50)
  expect(factory.documents.dmsFilesCatalog.map(({ name }) => name)).toEqual(['B.md', 'DOC-7'])

  const { roster } = factory
  expect(roster.evaluatingAgents.map(({ id }) => id).slice(0, 3)).toEqual(['rota', 'kutay', 'gorkem'])
  expect(roster.evaluatingAgents).toHaveLength(19)
  expect(roster.pendingApprovalsCount).toBe(1)
  roster.approveAgent(roster.decisions[0]!.agent)
  expect(roster.pendingApprovalsCount).toBe(0)
  expect(factory.pipelineToast).toBe('✓ Rota için karar onaylandı. Yalnızca burada not edildi, gönderim bağlı değil.')
  expect((await show()).factory.roster.pendingApprovalsCount).toBe(0)
})

it('grants one decision at a time, with the task that waited for it', async () => {
  const { line, roster } = (await open()).factory
  const [first, , third] = line.departments[0]!.groups[0]!.tasks
  first!.status = third!.status = 'waiting_approval'
  expect(roster.decisions.map(({ agent, task }) => `${agent.name} ${task!.code}`)).toEqual(['Kutay 1.1', 'Kutay 1.3'])
  const { agent, task } = roster.decisions[1]!
  roster.approveAgent(agent, task)
  expect([first!.status, third!.status, third!.approvalGate!.status]).toEqual(['waiting_approval', 'done', 'approved'])
  roster.approveAgent(agent)
  expect([first!.status, roster.pendingApprovalsCount]).toEqual(['done', 0])
})

it('remembers the department, and goes back from it before the window closes', async () => {
  const { factory, workspace, close } = await open()
  workspace.factory.openFactoryModal()
  factory.place.selectDepartment('dept-sec')
  expect(workspace.factory.stepBackInFactory()).toBe(true)
  expect([factory.place.mobileActivePane, workspace.factory.stepBackInFactory()]).toEqual(['menu', false])
  close()
  expect((await open()).factory.place.selectedDeptId).toBe('dept-sec')
})

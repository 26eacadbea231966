/*
 * Runs the page's state without a browser, on a server whose network is faked. It covers separate
 * records per project, narrowing to an agent, submitting a task card, finding threads again and
 * searching documents. Each test opens a space of its own, so changes to departments or threads do
 * not reach the next one.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { createServer } from '@/platform/server'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { createSpace } from './state/space'

afterEach(() => vi.unstubAllGlobals())

/** The page on a server that answers its searches. */
const open = (search?: unknown) =>
  createSpace(
    createServer(fakeNetwork({ 'POST /api/factory/dms-search': search }).network, () => ({
      id: 'dev_1',
      token: 'key',
    })),
  )

/**
 * Opens a department with a stubbed parent window, whose postMessage shows what is handed over.
 * The agent lookup reads the list when it is called, not when enter returns.
 */
function enter(project: string, department: string) {
  const space = open()
  const postMessage = vi.fn()
  vi.stubGlobal('window', { parent: { postMessage } })
  vi.stubGlobal('location', { origin: 'https://tovin.example' })
  space.chooseProject(project)
  space.enterDepartmentDetail(department)
  return { space, postMessage, agent: (id: string) => space.activeSpecialistAgents.find((one) => one.id === id)! }
}

it('keeps the departments of each project for itself', () => {
  const space = open()
  // Switched off in the first project only; the same routine of the next project must still be on.
  space.currentDepartments[0]!.routines[0]!.active = false
  space.chooseProject('sedrano')
  expect(space.currentDepartments[0]!.routines[0]!.active).toBe(true)
  // The seed's bare '/backups/' is completed with the project's name in lower case.
  expect(space.currentDepartments[2]!.routines[1]!.targetConfig).toBe('/backups/tovin sedrano')
})

it('narrows tasks, files and approvals to the chosen agent', () => {
  const { space, agent } = enter('tovin', 'yazilim')
  const tester = agent('yazilim-qa')
  const approvals = () => [...space.pendingApprovals, ...space.approvedApprovals]
  expect(space.activeDisplayedTasks.length).toBeGreaterThan(tester.tasks.length)
  // Shows that there was something to narrow, without which the empty lists below would prove
  // nothing.
  expect([space.displayedFiles.length, approvals().length]).not.toContain(0)
  space.selectSpecialistAgent(tester)
  expect([space.activeDisplayedTasks, space.displayedFiles]).toEqual([tester.tasks, []])
  expect(approvals().filter(({ agentId }) => agentId !== tester.id)).toEqual([])
})

it('hands a task to the page around it once, with the words of its thread, and files the outcome', () => {
  const { space, postMessage, agent } = enter('tovin', 'hukuk_finans')
  const lawyer = agent('hukuk-mevzuat')
  space.openTaskDataEntryCard(lawyer.tasks[1]!, lawyer)
  // Expected versions go with how many there are already: v1.0 and v1.2 lead to v3.0, and further
  // down none leads to v1.0 and one to v2.0.
  expect(space.activeTaskConfigCard?.targetVersion).toBe('v3.0')
  space.activeTaskConfigCard!.userCustomData = '  Yunanca da yaz. '
  space.submitTaskConfigCardAndStartChat()
  // The second submission must do nothing, which the single call expected of postMessage confirms.
  space.submitTaskConfigCardAndStartChat()

  const [asked, answered] = space.currentActiveThread!.messages
  // The note was typed with spaces around it and arrives trimmed, indented under its heading.
  expect(asked!.content).toContain('- **Kullanıcı Özel Verileri / Ek Talimatlar:**\n  Yunanca da yaz.\n\n')
  expect(answered!.content).toContain('belgesi **v3.0** olarak')
  expect(postMessage.mock.calls).toEqual([
    [
      {
        type: 'OPEN_TASK_CONVERSATION',
        projectId: 'tovin',
        projectName: 'Tovin',
        taskTitle: 'Bayi Sözleşmesi',
        agentId: 'hukuk-mevzuat',
        agentName: 'Mevzuat Danışmanı',
        prompt: asked!.content,
        isApproval: false,
      },
      'https://tovin.example',
    ],
  ])
  expect(lawyer.tasks[1]!.progress).toBe(100)
  // Submitting adds the version to the document already there and selects it, keeping the older
  // ones.
  const [document] = space.selectedDept.documents
  expect([document!.selectedVersion, document!.versions.map((one) => one.v)]).toEqual([
    'v3.0',
    ['v1.0', 'v1.2', 'v3.0'],
  ])
})

it('hands over a task whose title was emptied, under what it is to cover', () => {
  const { space, postMessage, agent } = enter('pendro', 'hukuk_finans')
  const lawyer = agent('hukuk-mevzuat')
  space.openTaskDataEntryCard(lawyer.tasks[1]!, lawyer)
  // A blank title is replaced by the text of the card's scope, which names project and task.
  space.activeTaskConfigCard!.taskTitle = ' '
  space.submitTaskConfigCardAndStartChat()
  expect(postMessage.mock.calls[0]![0]).toMatchObject({
    projectId: 'pendro',
    taskTitle: 'Pendro — Bayi Sözleşmesi Kapsamı',
  })
})

it('begins a document where an agent has none', () => {
  const { space, agent } = enter('tovin', 'hukuk_finans')
  const analyst = agent('hukuk-maliyet')
  for (const version of ['v1.0', 'v2.0']) {
    space.openTaskDataEntryCard(analyst.tasks[0]!, analyst)
    expect(space.activeTaskConfigCard?.targetVersion).toBe(version)
    space.submitTaskConfigCardAndStartChat()
  }
  // The seeded document and one new one make 2, so the second round has added a version and not a
  // third document.
  expect(space.dmsCategorySummary.find((kind) => kind.id === 'hukuk_finans')?.count).toBe(2)
})

it('finds the thread of a task again, and none by an emptied title', () => {
  const { space, agent } = enter('tovin', 'yazilim')
  const architect = agent('yazilim-db')
  space.openTaskDataEntryCard(architect.tasks[0]!, architect)
  // This task already has a thread with two messages, and opening its card must find it and not
  // begin another.
  expect(space.currentActiveThread).toMatchObject({ id: 'conv-1', messages: { length: 2 } })

  space.openTaskDataEntryCard(architect.tasks[1]!, architect)
  const own = space.currentActiveThread
  // Moves to another thread first, so that coming back to the earlier one is a real find.
  space.openTaskDataEntryCard(agent('yazilim-qa').tasks[1]!, agent('yazilim-qa'))
  space.openTaskDataEntryCard(architect.tasks[1]!, architect)
  space.activeTaskConfigCard!.taskTitle = ''
  space.submitTaskConfigCardAndStartChat()
  // Compares identity, so an equal but newly made thread would fail.
  expect(space.currentActiveThread).toBe(own)
})

it('lets only the latest search set what is shown', async () => {
  // Holds the pending answers, so the test decides in which order they arrive.
  const answers: ((ids: string[]) => void)[] = []
  const space = open(
    () =>
      new Promise((resolve) => {
        answers.push((matched_ids) => resolve({ ok: true, mode: 'ziz_core', matched_ids }))
      }),
  )
  const search = (words: string) => {
    space.dmsSearchQuery = words
    return space.runDmsZizSearch()
  }
  const { length } = space.filteredDmsFiles
  const searches = [search('şema'), search('güvenlik')]
  // The later search is answered first. The earlier one's answer then comes too late and must not
  // replace it. Both are answered right after starting, so a search has to reach the network
  // before it first waits.
  answers[1]!(['doc-gv-1'])
  answers[0]!(['doc-yz-1'])
  await Promise.all(searches)
  expect(space.filteredDmsFiles.map((file) => file.id)).toEqual(['doc-gv-1'])
  expect(space.zizSearchFeedback).toBe('ZIZ: 1 dosya eşleşti (Derin ZIZ Analizi)')

  const late = search('sunum')
  // Clearing counts as newer than the search under way: its empty answer must neither hide the
  // files nor leave a message.
  space.clearDmsSearch()
  answers[2]!([])
  await late
  expect([space.zizSearchFeedback, space.filteredDmsFiles.length]).toEqual(['', length])
})

it.each([
  ['does not answer', undefined],
  ['refuses', { status: 401, body: { ok: false, detail: 'Cihaz tanınmıyor.' } }],
])('searches by itself when the server %s', async (_, answer) => {
  // Keeps errors logged during the failed search out of the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const space = open(answer)
  space.dmsSearchQuery = 'Siber Güvenlik'
  await space.runDmsZizSearch()
  // Both failures end in the same local search, whose message names no server mode.
  expect(space.zizSearchFeedback).toBe('Yerel arama: 1 dosya.')
})

it('moves to the department of a file that is chosen in a list', () => {
  const space = open()
  space.previewFileEntry(space.filteredDmsFiles.find((file) => file.deptId === 'guvenlik')!)
  // Choosing the file has to change both the preview and the selected department.
  expect([space.activePreviewDoc?.id, space.selectedDept.id]).toEqual(['doc-gv-1', 'guvenlik'])
})

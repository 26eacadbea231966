// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { createOffice, preparedPrompt } from '../../../../../tests/support/office'
import { createMetroMap } from '../metro/createMetroMap'
import { createWorkflowLibrary } from './createWorkflowLibrary'
import { getWorkflowProjectName } from './workflowProjects'

/**
 * Builds a fresh office for each case, so a filter or search set in one cannot leak into the next.
 * The project filter belongs to the metro map, not to the library, so find sets it there and the
 * other two on the library. It answers with the bare numbers in list order: wf-01 and wf-05 become
 * "01 05".
 */
function officeLibrary() {
  const workspace = createOffice()
  const { selectedWorkflowProjectFilter } = workspace.insideOf(createMetroMap)
  const library = workspace.insideOf(createWorkflowLibrary)
  function find(stream: string, project: string, query = '') {
    library.activeMasterStreamId.value = stream
    selectedWorkflowProjectFilter.value = project
    library.workflowSearchQuery.value = query
    return library.filteredWorkflows.value.map(({ id }) => id.slice(3)).join(' ')
  }
  return { workspace, library, find }
}

// The three counts stand for M1, M2 and M3. A project sees the core workflows plus its own: the
// core gives 9, 8 and 9, and tirun owns one in M2 and one in M3, hence 9, 9 and 10. A project that
// owns none, such as drevmark, gets the same counts as core_only.
it.each([
  ['all', 10, 11, 12],
  ['core_only', 9, 8, 9],
  ['tovin', 9, 8, 9],
  ['tirun', 9, 9, 10],
  ['pendro', 9, 9, 9],
  ['drevmark', 9, 8, 9],
])('lists the workflows of "%s" in each stream', (project, ...counts) => {
  const { find } = officeLibrary()
  expect(['M1', 'M2', 'M3'].map((stream) => find(stream, project).split(' ').length)).toEqual(counts)
})

// An unknown stream such as M9 falls back to the first one. The query is trimmed and case is
// ignored, but without Turkish rules: "Işıl" is lowered to "işıl", which "ışıl" does not match,
// and "İ" becomes an i with a combining dot, which a plain "ilter" does not match.
it.each([
  ['M9', 'all', '', '01 05 07 09 14 22 24 25 27 33'],
  ['M2', 'pendro', '', '06 08 10 11 15 16 23 28 29'],
  ['M3', 'halcovalabs', '', '02 03 04 12 13 17 19 20 26 32'],
  ['M1', 'all', ' WF-0 ', '01 05 07 09'],
  ['M1', 'all', 'Işıl', '01 22'],
  ['M1', 'all', 'ışıl', ''],
  ['M3', 'all', 'İlter', '18'],
  ['M3', 'all', 'ilter', ''],
])('finds in %s for "%s" by "%s"', (stream, project, query, found) => {
  expect(officeLibrary().find(stream, project, query)).toBe(found)
})

it('calls each workflow’s project by its name', () => {
  const { library } = officeLibrary()
  const workflows = library.masterWorkflowsData.value.flatMap((stream) => stream.workflows)
  const own = workflows.map((workflow) => [workflow.id, getWorkflowProjectName(workflow)])
  // The pairs come in catalogue order, stream by stream, so moving a workflow changes this list
  // even if its name stays the same.
  expect(own.filter(([, name]) => name !== 'Genel')).toEqual([
    ['wf-24', 'Tovin Yorun'],
    ['wf-21', 'Tovin.Tirun'],
    ['wf-29', 'Pendro'],
    ['wf-30', 'KuloTerin'],
    ['wf-18', 'Tovin.Tirun'],
    ['wf-20', 'Halcova'],
    ['wf-31', 'Qelfora'],
  ])
  // A project without a name of its own is shown in capitals, while "General" counts as no
  // particular project.
  expect(getWorkflowProjectName({ project: 'drevmark' })).toBe('DREVMARK')
  expect(getWorkflowProjectName({ project_id: 'General' })).toBe('Genel')
})

it('hands a workflow to its leader in the chat', () => {
  const { workspace, library } = officeLibrary()
  const [first, second] = library.activeMasterStream.value!.workflows
  library.openWorkflowDetail(first!)
  // Opening without a job selects the first one, and the prompt below takes its job name from that
  // selection.
  expect([library.isWorkflowDetailOpen.value, library.selectedWorkflowJob.value]).toEqual([true, first!.jobs[0]])
  library.assignTaskFromWorkflow(first!)
  expect(library.isWorkflowDetailOpen.value).toBe(false)
  expect(preparedPrompt(workspace)).toBe(
    `@Kutay [WF-01 - Sıfırdan Ürün Çıkarma ve İlk Yayın] ${first!.jobs[0]!.name} iş akışını başlat: `,
  )
  library.toggleWorkflowTaskDetails('1.1')
  // A job passed in wins over the first one, and the task unfolded before stays unfolded when
  // another workflow opens.
  library.openWorkflowDetail(second!, second!.jobs[1])
  expect([library.selectedWorkflowJob.value, library.isWorkflowTaskExpanded('1.1')]).toEqual([second!.jobs[1], true])
})

it('opens, hands over and runs a workflow that has neither agents nor jobs', () => {
  const { workspace, library } = officeLibrary()
  const alert = vi.fn()
  vi.stubGlobal('alert', alert)
  const bare = { code: 'WF-99', name: 'Yeni' }
  library.openWorkflowDetail(bare)
  expect([library.isWorkflowDetailOpen.value, library.selectedWorkflowJob.value]).toEqual([true, null])
  library.assignTaskFromWorkflow(bare)
  // The two spaces before "iş" are expected: the job name between them is empty.
  expect(preparedPrompt(workspace)).toBe('@Kutay [WF-99 - Yeni]  iş akışını başlat: ')
  library.runWorkflowSimulated(bare)
  expect(alert.mock.lastCall![0]).toContain('\nOrkestratör: Uzman Ajanlar\n')
})

it('says that a workflow was put into service', () => {
  const alert = vi.fn()
  vi.stubGlobal('alert', alert)
  const { library } = officeLibrary()
  // The fifth workflow of the first stream must stay WF-14, since the expected text spells out its
  // name and agents.
  const workflow = library.activeMasterStream.value!.workflows[4]!
  library.runWorkflowSimulated(workflow)
  expect(alert.mock.lastCall![0].split('\n')).toEqual([
    '⚡ İş Akışı Devreye Alındı:',
    '',
    '[WF-14 - Fikir Çarpışma Testi (Crash-Test)]',
    'Orkestratör: Kutay (Lider), Görkem (Rakip Rolü), Oğuz (Yatırımcı Rolü), Aksakallar Meclisi',
    `Tetikleyici: ${workflow.trigger_condition}`,
    '',
    'İlgili işler deterministik sırayla arka planda işletilmeye başlandı.',
  ])
})

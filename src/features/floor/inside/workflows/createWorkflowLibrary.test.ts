// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { createOffice, preparedPrompt } from '../../../../../tests/support/office'
import { createMetroMap } from '../metro/createMetroMap'
import { createWorkflowLibrary } from './createWorkflowLibrary'
import { masterWorkflows } from './masterWorkflows'
import type { MasterWorkflow } from './workflow'
import { getWorkflowProjectName } from './workflowProjects'

/**
 * The library reads the project filter from the metro map of the same workspace. Taking the map
 * from that workspace here is what lets find steer the library through it.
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

/**
 * Makes a small workflow from the first real one, with every searched text blank except the code.
 * A search can then match only the code or what a case puts in through more, which is spread last
 * and so wins, even with an undefined project_id. Nested values such as jobs are still shared with
 * the catalogue, so don't change them.
 */
const numbered = (number: string, more: Partial<MasterWorkflow> = {}): MasterWorkflow => ({
  ...masterWorkflows[0]!.workflows[0]!,
  id: `wf-${number}`,
  code: `WF-${number}`,
  name: '',
  tagline: '',
  trigger_condition: '',
  assigned_agents: [],
  project_id: 'tovin',
  ...more,
})

// Workflow 29 says it belongs to tovin, yet its id makes it Pendro's, so tovin and core_only leave
// it out. Workflow 90 is owned through its project_id, and 02 has no project, so every project
// sees it. Project and search must both agree: pendro with "WF" gives 01 and 29, but not 90.
it.each([
  ['M1', 'all', '', '01 29 90'],
  ['M1', 'core_only', '', '01'],
  ['M1', 'tovin', '', '01'],
  ['M1', 'pendro', '', '01 29'],
  ['M1', 'tirun', '', '01 90'],
  ['M2', 'pendro', '', '02'],
  ['M9', 'all', '', '01 29 90'],
  ['M1', 'all', ' WF-0 ', '01'],
  ['M1', 'pendro', 'WF', '01 29'],
  ['M1', 'all', 'Işıl', '90'],
  ['M1', 'all', 'ışıl', ''],
  ['M2', 'all', 'İlter', '02'],
  ['M2', 'all', 'ilter', ''],
])('finds in %s for "%s" by "%s"', (stream, project, query, found) => {
  const { library, find } = officeLibrary()
  const [genesis, growth] = masterWorkflows
  // The whole list is replaced because the library holds it in a shallow ref, which does not
  // notice changes inside. The imported catalogue stays as it was, so nothing needs restoring.
  library.masterWorkflowsData.value = [
    {
      ...genesis!,
      workflows: [
        numbered('01'),
        numbered('29'),
        numbered('90', { project_id: 'tirun', assigned_agents: ['Işıl (Tasarım)'] }),
      ],
    },
    { ...growth!, workflows: [numbered('02', { project_id: undefined, tagline: 'İlter çizer' })] },
  ]
  expect(find(stream, project, query)).toBe(found)
})

// A known id decides before project_id does, in either letter case: wf-24 is Tovin Yorun although
// it is filed under tovin. The core project itself reads "Genel", and an unknown project is put in
// capitals.
it.each([
  [{ id: 'wf-24', project_id: 'tovin' }, 'Tovin Yorun'],
  [{ id: 'WF-29' }, 'Pendro'],
  [{ id: 'wf-31', project_id: 'qelmarin-fintech' }, 'Qelfora'],
  [{ id: 'wf-20' }, 'Halcova'],
  [{ id: 'wf-01', project_id: 'tovin' }, 'Genel'],
  [{ project: 'drevmark' }, 'DREVMARK'],
  [{ project_id: 'General' }, 'Genel'],
])('calls the project of %o by its name', (of, name) => expect(getWorkflowProjectName(of)).toBe(name))

it('hands a workflow to its leader in the chat', () => {
  const { workspace, library } = officeLibrary()
  const [first, second] = library.activeMasterStream.value!.workflows
  library.openWorkflowDetail(first!)
  // The selected job is the catalogue's first one, and handing over without naming a job uses it.
  expect([library.isWorkflowDetailOpen.value, library.selectedWorkflowJob.value]).toEqual([true, first!.jobs[0]])
  library.assignTaskFromWorkflow(first!)
  expect(library.isWorkflowDetailOpen.value).toBe(false)
  expect(preparedPrompt(workspace)).toBe(
    `@Kutay [WF-01 - Sıfırdan Ürün Çıkarma ve İlk Yayın] ${first!.jobs[0]!.name} iş akışını başlat: `,
  )
  // Unfolded before the second workflow opens, to show that opening one leaves the folds alone.
  library.toggleWorkflowTaskDetails('1.1')
  library.openWorkflowDetail(second!, second!.jobs[1])
  expect([library.selectedWorkflowJob.value, library.isWorkflowTaskExpanded('1.1')]).toEqual([second!.jobs[1], true])
})

it('opens, hands over and runs a workflow that has neither agents nor jobs', () => {
  const { workspace, library } = officeLibrary()
  const alert = vi.fn()
  // The library calls the global alert, so the stub has to be in place before the run.
  vi.stubGlobal('alert', alert)
  const bare = { code: 'WF-99', name: 'Yeni' }
  library.openWorkflowDetail(bare)
  // With no job to fall back on, the selection is null rather than undefined.
  expect([library.isWorkflowDetailOpen.value, library.selectedWorkflowJob.value]).toEqual([true, null])
  library.assignTaskFromWorkflow(bare)
  // The missing job name leaves two spaces, and the missing agents make Kutay the leader.
  expect(preparedPrompt(workspace)).toBe('@Kutay [WF-99 - Yeni]  iş akışını başlat: ')
  library.runWorkflowSimulated(bare)
  expect(alert.mock.lastCall![0]).toContain('\nOrkestratör: Uzman Ajanlar\n')
})

it('says that a workflow was put into service', () => {
  const alert = vi.fn()
  vi.stubGlobal('alert', alert)
  const { library } = officeLibrary()
  // Index 4 of the default stream M1 is WF-14. The trigger is read from the workflow itself, so
  // rewording it does not break this test.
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

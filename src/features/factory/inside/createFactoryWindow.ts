import { computed, inject, type InjectionKey, onScopeDispose, provide, reactive, ref, type Ref, watch } from 'vue'
import { useListener } from '@/platform/useListener'
import { tasksOf, type FactoryLine } from '@/text/factory/line'
import { useInside, type Workspace } from '@/workspace'
import { createApprovalDesk } from './approvals/createApprovalDesk'
import { createKeptApprovals, type KeptApprovals } from './approvals/keptApprovals'
import { createChatSync } from './chatSync/createChatSync'
import { createPromptReader, type ReadPrompt } from './chatSync/promptReading'
import { createDocumentStore } from './documents/createDocumentStore'
import { createDrafts, type Drafts } from '@/ui/fields/drafts'
import { createNotice } from '@/ui/notice'
import { createPlace } from './place'
import { createRoster } from './roster/createRoster'
import { createRunner } from './runner/createRunner'
import type { SentTask } from './runner/sentTask'
import { getInitialAgentsList } from './seed/roster'
import { getInitialDepartments } from './seed/departments/departments'
import { createSprintMemory, createSprints } from './features/createSprints'
import { createTaskLine } from './tasks/createTaskLine'

/** What the factory keeps while its window is closed. */
interface FactoryMemory {
  /** What was sent from here, the newest first: each sending closes the window. */
  chatFeed: Ref<SentTask[]>
  drafts: Drafts
  keptApprovals: KeptApprovals
  readPrompt: ReadPrompt
  sprintMemory: ReturnType<typeof createSprintMemory>
}

/** All that the window shows. It begins anew each time the factory is opened. */
function createFactoryWindow(
  workspace: Pick<
    Workspace,
    'access' | 'composer' | 'conversations' | 'factory' | 'projects' | 'questions' | 'server' | 'toast'
  >,
  memory: FactoryMemory,
) {
  const { factory, projects } = workspace
  const { chatFeed, drafts, keptApprovals, readPrompt, sprintMemory } = memory
  const line: FactoryLine = reactive({ departments: getInitialDepartments(), agents: getInitialAgentsList() })
  const { text: pipelineToast, tell } = createNotice(workspace.toast.showGuideToast)
  const close = () => factory.closeFactoryModalSafe()

  const project = computed(() => {
    const id = factory.factorySelectedProject.value.toLowerCase() || 'tovin'
    const known = projects.projectsList.value.find((one) => one.id.toLowerCase() === id)
    return { id, name: known?.name || id, icon: known ? projects.getProjectDisplayIcon(known) : '📁' }
  })
  const activeProject = reactive({
    id: computed(() => project.value.id),
    name: computed(() => project.value.name),
    icon: computed(() => project.value.icon),
  })

  const chatSync = createChatSync(workspace, { line, project: activeProject, readPrompt, keptApprovals })
  const place = createPlace(line)
  const common = { line, place, project: activeProject, tell, drafts, keptApprovals, ...chatSync, close }
  const tasks = createTaskLine(workspace, common)
  const approvals = createApprovalDesk(workspace, common)
  const documents = createDocumentStore(workspace, common)
  const roster = createRoster(workspace, common)
  const runner = createRunner(workspace, { ...common, chatFeed })
  const sprints = createSprints(workspace, {
    ...common,
    memory: sprintMemory,
    fetchProjectDms: documents.fetchProjectDms,
  })

  function readProject() {
    void documents.fetchProjectDms()
    void roster.fetchProjectAgents()
    void sprints.fetchFeatures()
    void sprints.fetchCoreWorkflows()
  }
  watch(() => activeProject.id, readProject, { immediate: true })
  // What was opened without a network shows what comes with the page, until it can be read.
  useListener(window, 'online', readProject)
  // It may stand open over night, while others go on with its features.
  useListener(document, 'visibilitychange', () => document.hidden || readProject())

  factory.factoryModalInstance.value = { canGoBack: place.canGoBack, goBack: place.goBack }
  onScopeDispose(() => (factory.factoryModalInstance.value = null))

  return { line, activeProject, pipelineToast, place, tasks, approvals, documents, roster, runner, sprints, close }
}

function createFactoryMemory(workspace: Workspace) {
  const memory: FactoryMemory = {
    chatFeed: ref([]),
    drafts: createDrafts(),
    keptApprovals: createKeptApprovals(),
    readPrompt: createPromptReader(getInitialDepartments().flatMap(tasksOf)),
    sprintMemory: createSprintMemory(),
  }
  return { open: () => reactive(createFactoryWindow(workspace, memory)) }
}

type FactoryWindow = ReturnType<ReturnType<typeof createFactoryMemory>['open']>
const key: InjectionKey<FactoryWindow> = Symbol('factory window')

export function provideFactoryWindow(): FactoryWindow {
  const window = useInside(createFactoryMemory).open()
  provide(key, window)
  return window
}

export const useFactoryWindow = () => inject(key)!

import type { Ref } from 'vue'
import type { PromptPlace } from '../composer/contract'
import type { TaskConfigCard } from './agents/taskCard/card'
import type { TaskDmsContext } from './agents/taskCard/createTaskCards'

/** By what the conversation of a task or an agent is known. */
export interface TaskPlace {
  /** As the workspace lists it. */
  projectId: string
  title: string
  /** Any title that holds these words names it, too. */
  about: string
  /** What stood open there: comes first, and takes the prompt where there is none of that name. */
  openId?: string | null
}

/** The software factory: which of its layers are open, and the project that it works on. */
export interface Factory {
  showFactoryModal: Ref<boolean>
  /** The factory's agents, with their tasks and documents. */
  showFactoryDmsModal: Ref<boolean>
  /** The agents' window goes on with the project that is being chosen in it. */
  isProjectChosenHere: Ref<boolean>
  showFactoryApprovalsModal: Ref<boolean>
  showFactoryCommsModal: Ref<boolean>
  /** The project's id in lower case. */
  factorySelectedProject: Ref<string>
  /** The factory's own way back, while its window stands on the page. */
  factoryModalInstance: Ref<{ canGoBack(): boolean; goBack(): void } | null>
  /** The conversation of a task, for a prompt that is on its way there. Comes on screen if its sender still is there. */
  conversationFor(wanted: TaskPlace, isStillHere: () => boolean): Promise<PromptPlace>
  /** Opens the factory on the selected project. */
  openFactoryModal(): void
  /** Opens the agents at the project's documents, or at those of one department. */
  openFactoryDmsModal(deptId?: string): void
  /** Opens the agents by department. */
  openFactoryAgents(): void
  /** What the agents' window shows: the departments, or everybody's documents. */
  agentsView: Ref<'departments' | 'documents'>
  /** Whose documents are listed; null for all. */
  dmsActiveDeptFilter: Ref<string | null>
  /** One step back inside the factory; false when there is none left. */
  stepBackInFactory(): boolean
  /** Closes the factory and all that is open inside it. */
  closeFactoryModalSafe(event?: Event): void
  /** Takes away what would hide the page, because the owner goes on elsewhere. */
  stepAside(): void
  /** The department whose detail is shown. */
  activeDepartmentDetailId: Ref<string | null>
  /** The card on which a task is filled in, above the messages of its conversation. */
  activeTaskConfigCard: Ref<TaskConfigCard | null>
  /** The card that was put away there last. */
  activeTaskDmsContext: Ref<TaskDmsContext | null>
  /** From now on, the factory follows the selected project, and design pages in a frame can hand over tasks. */
  startFactory(): void
}

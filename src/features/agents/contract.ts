import type { Ref } from 'vue'
import type { TaskConfigCard } from './inside/taskForm/taskForm'
import type { TaskDmsContext } from './inside/taskForm/createTaskForms'

/** The factory's agents, with their tasks, routines and documents: which of their windows are open, and at what. */
export interface Agents {
  showFactoryDmsModal: Ref<boolean>
  showFactoryApprovalsModal: Ref<boolean>
  showFactoryCommsModal: Ref<boolean>
  /** Their window goes on with the project that is being chosen in it. */
  isProjectChosenHere: Ref<boolean>
  /** Opens them at the project's documents, or at those of one department. */
  openFactoryDmsModal(deptId?: string): void
  /** Opens them by department. */
  openFactoryAgents(): void
  /** What their window shows: the departments, or everybody's documents. */
  agentsView: Ref<'departments' | 'documents'>
  /** Whose documents are listed; null for all. */
  dmsActiveDeptFilter: Ref<string | null>
  /** The department whose detail is shown. */
  activeDepartmentDetailId: Ref<string | null>
  /** The form on which a task is filled in, above the messages of its conversation. */
  activeTaskConfigCard: Ref<TaskConfigCard | null>
  /** The form that was put away there last. */
  activeTaskDmsContext: Ref<TaskDmsContext | null>
  /** Closes all their windows, with the department and the form that were open. */
  closeAgents(): void
  /** Takes away what would hide the page, because the owner goes on elsewhere. */
  stepAside(): void
  /** From now on, design pages in a frame can hand over tasks. */
  startAgents(): void
}

import { reactive, ref } from 'vue'
import type { Project } from '@/wire/projects'
import type { ProjectCreation, ProjectForm } from './contract'
import { folderOf } from './naming'

export type CreationCells = Pick<
  ProjectCreation,
  'showProjectModal' | 'projectModalMode' | 'parentProjectForSub' | 'projectForm' | 'isSavingProject'
>

/** What the form shows before anybody has opened it. */
export const creationCells = (): CreationCells => ({
  showProjectModal: ref(false),
  projectModalMode: ref('project'),
  parentProjectForSub: ref(null),
  projectForm: reactive(emptyForm(null)),
  isSavingProject: ref(false),
})

export const emptyForm = (parent: Project | null): ProjectForm => ({
  name: '',
  code: '',
  path: folderOf(parent),
  icon: '📁',
  description: '',
  parent_id: parent?.id ?? null,
  pathManuallyEdited: false,
})

import { reactive, ref } from 'vue'
import type { Project } from '@/wire/projects'
import type { ProjectCreation, ProjectForm } from './contract'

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

/** Where new projects are kept, or the sub-projects of one. */
export const folderOf = (parent: { path?: string } | null) =>
  parent ? `${(parent.path || '/root').replace(/\/+$/, '')}/` : '/root/'

export const emptyForm = (parent: Project | null): ProjectForm => ({
  name: '',
  code: '',
  path: folderOf(parent),
  icon: '📁',
  description: '',
  parent_id: parent?.id ?? null,
  pathManuallyEdited: false,
})

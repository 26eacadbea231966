import { computed, ref } from 'vue'
import { later, offer } from '@/platform/later'
import { isImageIcon } from '@/text/icons'
import type { Workspace } from '@/workspace'
import type { Projects } from './contract'
import { creationCells } from './creationCells'
import { displayLines, getProjectDisplayIcon, getProjectEmoji, getProjectLogoUrl } from './icons'
import { createProjectSelection, type SelectionRooms } from './selection'

export function createTovinProjectsModule(workspace: SelectionRooms & Pick<Workspace, 'projects' | 'toast'>): Projects {
  const selection = createProjectSelection(workspace)
  const cells = creationCells()
  const creation = later(async () => (await import('./creation')).createProjectCreation(workspace, selection, cells))
  const forbidden = later(async () => (await import('./forbidden')).createForbidden(workspace))
  return {
    ...selection,
    hasNoProject: ref(false),
    ...offer(forbidden, 'leaveForbidden', 'lookForProject'),
    ...cells,
    ...offer(
      creation,
      'openAddProjectModal',
      'dropProjectForm',
      'openAddSubprojectModal',
      'onProjectFormNameInput',
      'saveProjectOrSubproject',
    ),
    projectDisplayLines: computed(() => displayLines(selection.selectedProject.value?.name)),
    isImageIcon,
    getProjectEmoji,
    getProjectLogoUrl,
    getProjectDisplayIcon,
  }
}

import { computed } from 'vue'
import { isImageIcon } from '@/text/icons'
import type { Workspace } from '@/workspace'
import type { Projects } from './contract'
import { createProjectCreation } from './creation'
import { displayLines, getProjectDisplayIcon, getProjectEmoji, getProjectLogoUrl } from './icons'
import { createProjectOrder } from './order'
import { createProjectSelection, type SelectionRooms } from './selection'

export function createTovinProjectsModule(workspace: SelectionRooms & Pick<Workspace, 'toast'>): Projects {
  const selection = createProjectSelection(workspace)
  return {
    ...selection,
    ...createProjectOrder(workspace, selection.projectsList),
    ...createProjectCreation(workspace, selection),
    projectDisplayLines: computed(() => displayLines(selection.selectedProject.value?.name)),
    isImageIcon,
    getProjectEmoji,
    getProjectLogoUrl,
    getProjectDisplayIcon,
  }
}

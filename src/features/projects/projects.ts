import { computed, reactive, ref } from 'vue'
import { notYet } from '@/platform/notYet'
import { isImageIcon } from '@/text/icons'
import type { Project, Subproject } from '@/wire/projects'
import type { Projects } from './contract'
import { displayLines, getProjectDisplayIcon, getProjectEmoji, getProjectLogoUrl } from './look'

export function createTovinProjectsModule(): Projects {
  const projectsList = ref<Project[]>([])
  const selectedProject = ref<Project | null>(null)
  const selectedSubproject = ref<Subproject | null>(null)
  return {
    projectsList,
    selectedProject,
    selectedSubproject,
    fetchProjects: notYet('fetchProjects'),
    selectProject: notYet('selectProject'),
    showProjectDropdown: ref(false),
    toggleProjectDropdown: notYet('toggleProjectDropdown'),
    getProjectUnreadCount: notYet('getProjectUnreadCount'),
    getProjectRunningTasks: notYet('getProjectRunningTasks'),
    getProjectRunningTasksCount: notYet('getProjectRunningTasksCount'),
    isOnline: ref(true),
    sortProjectsByLastPrompt: notYet('sortProjectsByLastPrompt'),
    draggingProjectIndex: ref(null),
    dragOverProjectIndex: ref(null),
    moveProjectItem: notYet('moveProjectItem'),
    saveProjectOrder: notYet('saveProjectOrder'),
    onProjectDragStart: notYet('onProjectDragStart'),
    onProjectDragOver: notYet('onProjectDragOver'),
    onProjectDragEnter: notYet('onProjectDragEnter'),
    onProjectDrop: notYet('onProjectDrop'),
    onProjectDragEnd: notYet('onProjectDragEnd'),
    onProjectTouchStart: notYet('onProjectTouchStart'),
    onProjectTouchMove: notYet('onProjectTouchMove'),
    onProjectTouchEnd: notYet('onProjectTouchEnd'),
    showProjectModal: ref(false),
    projectModalMode: ref('project'),
    parentProjectForSub: ref(null),
    projectForm: reactive({
      name: '',
      code: '',
      path: '',
      icon: '',
      description: '',
      parent_id: null,
      pathManuallyEdited: false,
    }),
    isSavingProject: ref(false),
    openAddProjectModal: notYet('openAddProjectModal'),
    openAddSubprojectModal: notYet('openAddSubprojectModal'),
    onProjectFormNameInput: notYet('onProjectFormNameInput'),
    saveProjectOrSubproject: notYet('saveProjectOrSubproject'),
    projectDisplayLines: computed(() => displayLines(selectedProject.value?.name)),
    isImageIcon,
    getProjectEmoji,
    getProjectLogoUrl,
    getProjectDisplayIcon,
  }
}

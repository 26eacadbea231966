import type { ComputedRef, Reactive, Ref } from 'vue'
import type { Project, Subproject } from '@/wire/projects'

/** The projects, which of them is selected, and how they look. */
export interface Projects extends ProjectSelection, ProjectRights, ProjectCreation, ProjectLook {}

/** What the list shows of a turn that runs or waits. */
export interface RunningTask {
  conversationId: string
  projectId?: string | null
  subprojectId?: string | null
  title?: string
}

/** Every conversation and prompt belongs to a project, perhaps to a sub-project of it. */
export interface Place {
  projectId: string
  subprojectId: string | null
}

export interface ProjectSelection {
  /** In the order shown. */
  projectsList: Ref<Project[]>
  /** What became of the last look at the server's list. */
  listState: Ref<'reading' | 'read' | 'failed'>
  /** Null until the list has been read once; where an id is needed, "tovin" is meant then. */
  selectedProject: Readonly<Ref<Project | null>>
  selectedSubproject: Readonly<Ref<Subproject | null>>
  /** The place that is named, else the selected one; until the list has been read, the one where the owner was last. */
  placeOf(named?: Partial<Place>): Place
  /**
   * Selects a place, and nothing more: for whoever brings on screen what belongs there. The next start begins there, too,
   * also where the list does not know the project yet. Within the selected project, the sub-project stays unless one, or
   * null, is named. Answers whether another project was selected: the list of conversations has to follow then.
   */
  moveTo(place: Pick<Place, 'projectId'> & Partial<Place>): boolean
  /** Refreshes the list, and selects the project of the last conversation unless somebody is writing. */
  fetchProjects(): Promise<void>
  /**
   * Moves the workspace to a project. Opens the given conversation in the chat, else one that fits; with
   * `skipAutoLoad` the caller opens its own.
   */
  selectProject(
    project: Project | null | undefined,
    subproject?: Subproject | null,
    skipAutoLoad?: boolean,
    targetConversationId?: string | null,
  ): Promise<void>
  /** The last prompt first. Called when a prompt has changed the times. */
  sortProjectsByLastPrompt(): void
  showProjectDropdown: Ref<boolean>
  toggleProjectDropdown(): void
  getProjectUnreadCount(project?: Project | null): number
  getProjectRunningTasks(project?: Project | null): RunningTask[]
  /** Whether the server can be reached, as the dot beside the project tells. */
  isOnline: Readonly<Ref<boolean>>
}

interface ProjectRights {
  /** The server refuses the selected one: whoever works here goes on in the first that is his, and reads why. */
  leaveForbidden(reason: string): Promise<void>
  /** None is open to him. */
  hasNoProject: Ref<boolean>
  /** Somebody may have given him one meanwhile. */
  lookForProject(): Promise<void>
}

/** For the list of projects: dragging one to another place. */
export interface ProjectOrder {
  draggingProjectIndex: Ref<number | null>
  dragOverProjectIndex: Ref<number | null>
  moveProjectItem(from: number | null, to: number | null): void
  saveProjectOrder(): Promise<void>
  onProjectDragStart(event: DragEvent, index: number): void
  onProjectDragOver(event: DragEvent, index: number): void
  onProjectDragEnter(index: number): void
  onProjectDrop(index: number): void
  onProjectDragEnd(): void
  onProjectTouchStart(event: TouchEvent, index: number): void
  onProjectTouchMove(event: TouchEvent): void
  onProjectTouchEnd(): void
}

export interface ProjectForm {
  name: string
  code: string
  path: string
  icon: string
  description: string
  parent_id: string | null
  /** Somebody has typed a path: the name no longer changes it. */
  pathManuallyEdited: boolean
}

export interface ProjectCreation {
  showProjectModal: Ref<boolean>
  projectModalMode: Ref<'project' | 'subproject'>
  parentProjectForSub: Ref<Project | null>
  projectForm: Reactive<ProjectForm>
  isSavingProject: Ref<boolean>
  openAddProjectModal(): void
  openAddSubprojectModal(parent: Project): void
  /** Closes the form and forgets what was written there. */
  dropProjectForm(): void
  onProjectFormNameInput(): void
  saveProjectOrSubproject(): Promise<void>
}

interface ProjectLook {
  /** The selected project's name, in the two lines that the narrow header has for it. */
  projectDisplayLines: ComputedRef<{ line1: string; line2: string; full: string }>
  isImageIcon(icon: unknown): icon is string
  getProjectEmoji(idOrCode?: string | null): string
  getProjectLogoUrl(idOrCode?: string | null): string
  /** An emoji, or the address of a picture. */
  getProjectDisplayIcon(project?: Project | null): string
}

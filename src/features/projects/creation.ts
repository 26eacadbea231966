import { watch } from 'vue'
import { orderFailureText } from '@/platform/requests/orderFailure'
import { keptForm } from '@/ui/fields/keptForm'
import type { Project, Subproject } from '@/wire/projects'
import type { Workspace } from '@/workspace'
import type { ProjectSelection } from './contract'
import { type CreationCells, emptyForm, folderOf } from './creationCells'
import { folderNameFor } from './naming'

const refused = 'Sunucu isteği geri çevirdi.'

/** The form that makes a project, or a sub-project of one. */
export function createProjectCreation(
  workspace: Pick<Workspace, 'server' | 'toast'>,
  { projectsList, showProjectDropdown, fetchProjects, selectProject }: ProjectSelection,
  { showProjectModal, projectModalMode, parentProjectForSub, projectForm, isSavingProject }: CreationCells,
) {
  const kept = keptForm('tovin_new_project', () => ({ ...projectForm }))
  Object.assign(projectForm, kept.value)
  watch(projectForm, (form) => (kept.value = { ...form }))

  /** What was half written when a step back has closed the form, or the page has ended, is there again. */
  function openForm(parent: Project | null) {
    if (projectForm.parent_id !== (parent?.id ?? null)) Object.assign(projectForm, emptyForm(parent))
    projectModalMode.value = parent ? 'subproject' : 'project'
    parentProjectForSub.value = parent
    showProjectDropdown.value = false
    showProjectModal.value = true
  }

  function onProjectFormNameInput() {
    if (projectForm.pathManuallyEdited) return
    projectForm.path = folderOf(parentProjectForSub.value) + folderNameFor(projectForm.name)
  }

  async function saveProjectOrSubproject() {
    if (isSavingProject.value || !projectForm.name.trim() || !projectForm.path.trim()) return
    isSavingProject.value = true
    const parent = parentProjectForSub.value
    const failure = await (parent ? saveSubproject(parent) : saveProject())
    isSavingProject.value = false
    if (!failure) return
    // Where only the answer got lost, the list has it.
    void fetchProjects()
    window.alert(`Proje kaydedilirken hata oluştu: ${failure}`)
  }

  /** What both kinds send. Without a code, the name's first letters are one. */
  function written(codeLength: number) {
    const { name, code, path, description } = projectForm
    return {
      name: name.trim(),
      code: code.trim() || name.slice(0, codeLength).toUpperCase(),
      path: path.trim(),
      description: description.trim(),
    }
  }

  async function saveProject() {
    const { name, icon } = projectForm
    const json = { ...written(5), icon: icon.trim() || '📁' }
    const reply = await workspace.server.post<{ project?: Project }>('/api/projects', json)
    if (!reply.ok) return orderFailureText(reply, refused)
    await fetchProjects()
    if (reply.body?.project) void selectProject(reply.body.project, null)
    finish(`✅ "${name}" ana projesi oluşturuldu.`)
  }

  async function saveSubproject(parent: Project) {
    const { name } = projectForm
    const path = `/api/projects/${encodeURIComponent(parent.id)}/subprojects`
    const reply = await workspace.server.post<{ subproject?: Subproject }>(path, written(4))
    if (!reply.ok) return orderFailureText(reply, refused)
    await fetchProjects()
    const freshParent = projectsList.value.find(({ id }) => id === parent.id) ?? parent
    if (reply.body?.subproject) void selectProject(freshParent, reply.body.subproject)
    finish(`✅ "${name}" alt projesi (${parent.name}) eklendi.`)
  }

  function dropProjectForm() {
    showProjectModal.value = false
    Object.assign(projectForm, emptyForm(parentProjectForSub.value))
  }

  function finish(message: string) {
    dropProjectForm()
    workspace.toast.showGuideToast(message)
  }

  return {
    openAddProjectModal: () => openForm(null),
    openAddSubprojectModal: openForm,
    dropProjectForm,
    onProjectFormNameInput,
    saveProjectOrSubproject,
  }
}

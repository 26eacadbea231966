import type { RefreshRestoreSnapshot } from '@/features/snapshot/contract'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'

/** Shows where the owner was before anything has been asked: what is written meanwhile belongs there. */
export function holdLastPlace({ conversations }: Workspace) {
  const id = localStore.read('tovin_active_conv_id')
  if (id && !conversations.activeConversationId.value && !conversations.isNewChatDraft.value)
    conversations.resetChatView(id)
}

/** Puts what a reload has saved where the conversation's load looks for it; answers what was saved. */
export function restoreAfterReload({ snapshot }: Workspace): RefreshRestoreSnapshot | null {
  const saved = snapshot.readPendingRefreshRestoreSnapshot()
  if (!namesConversation(saved)) return saved
  snapshot.pendingRefreshRestore.value = saved
  localStore.write('tovin_active_conv_id', saved.conv_id)
  if (saved.project_id) rememberPlace(saved.project_id, saved.subproject_id)
  if (saved.scroll_state) localStore.writeJson(`tovin_scroll_${saved.conv_id}`, saved.scroll_state)
  return saved
}

/** A new chat in which nothing was asked is no conversation to come back to. */
const namesConversation = (
  saved: RefreshRestoreSnapshot | null,
): saved is RefreshRestoreSnapshot & { conv_id: string } => Boolean(saved?.conv_id && !saved.is_new_chat_draft)

/** Selects the project of the conversation that will be opened, without all that goes along with a change of project. */
export async function returnToProject(workspace: Workspace, saved: RefreshRestoreSnapshot | null) {
  const conversationId = namesConversation(saved) ? saved.conv_id : localStore.read('tovin_active_conv_id')
  if (!conversationId) return
  const projectId =
    saved?.project_id ||
    localStore.read('tovin_active_conv_project_id') ||
    (await askForProject(workspace, conversationId))
  const { projectsList, selectedProject, selectedSubproject } = workspace.projects
  const project = projectsList.value.find(({ id }) => id === projectId)
  if (!project) return
  const subprojectId = saved ? saved.subproject_id : localStore.read('tovin_selected_subproj_id')
  selectedProject.value = project
  selectedSubproject.value = project.subprojects?.find(({ id }) => id === subprojectId) ?? null
}

async function askForProject({ server }: Workspace, conversationId: string): Promise<string | null> {
  const path = `/api/conversations/${encodeURIComponent(conversationId)}`
  const { ok, body } = await server.get<{ project_id?: string; subproject_id?: string | null }>(path)
  if (!ok || !body?.project_id) return null
  rememberPlace(body.project_id, body.subproject_id)
  return body.project_id
}

function rememberPlace(projectId: string, subprojectId?: string | null) {
  for (const key of ['tovin_active_conv_project_id', 'tovin_selected_proj_id', 'tovin_selected_project_id'])
    localStore.write(key, projectId)
  if (subprojectId) localStore.write('tovin_selected_subproj_id', subprojectId)
  else localStore.remove('tovin_selected_subproj_id')
}

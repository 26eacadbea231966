import type { RefreshRestoreSnapshot } from '@/features/snapshot/contract'
import { shell } from '@/platform/shell'
import { localStore, readPlace, tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'

/** Shows where the owner was before anything has been asked: what is written meanwhile belongs there. */
export function holdLastPlace({ conversations, voice }: Pick<Workspace, 'conversations' | 'voice'>) {
  if (conversations.activeConversationId.value) return
  const id = readPlace('tovin_active_conv_id')
  if (!conversations.isNewChatDraft.value) return void (id && conversations.resetChatView(id))
  // What was spoken in a new chat belongs to it, though the server knows nothing of it yet. Another tab's is left to
  // that one, unless both show its draft. The phone's app begins each time with a new tab, and has no other.
  const isOwn = tabStore.read('tovin_active_conv_id') || shell.isPresent() || id === voice.voiceDraftOriginConvId.value
  conversations.beginConversation(true, (isOwn && id) || undefined)
}

/** Puts what a reload has saved where the conversation's load looks for it; answers what was saved. */
export function restoreAfterReload({
  conversations,
  projects,
  snapshot,
}: Pick<Workspace, 'conversations' | 'projects' | 'snapshot'>): RefreshRestoreSnapshot | null {
  const saved = snapshot.readPendingRefreshRestoreSnapshot()
  if (!namesConversation(saved)) {
    // Nothing is loaded that would end it, and the next start would come back here from wherever its owner is by then.
    snapshot.clearPendingRefreshRestoreSnapshot()
    return saved
  }
  snapshot.pendingRefreshRestore.value = saved
  conversations.rememberActive(saved.conv_id)
  if (saved.project_id) projects.moveTo({ projectId: saved.project_id, subprojectId: saved.subproject_id })
  if (saved.scroll_state) localStore.writeJson(`tovin_scroll_${saved.conv_id}`, saved.scroll_state)
  return saved
}

/** A new chat in which nothing was asked is no conversation to come back to. */
const namesConversation = (
  saved: RefreshRestoreSnapshot | null,
): saved is RefreshRestoreSnapshot & { conv_id: string } => Boolean(saved?.conv_id && !saved.is_new_chat_draft)

/** Selects the project of the conversation that will be opened, without all that goes along with a change of project. */
export async function returnToProject(
  workspace: Pick<Workspace, 'projects' | 'server'>,
  saved: RefreshRestoreSnapshot | null,
) {
  const conversationId = namesConversation(saved) ? saved.conv_id : readPlace('tovin_active_conv_id')
  if (!conversationId) return
  const projectId = saved?.project_id || readPlace('tovin_active_conv_project_id')
  const subprojectId = saved ? saved.subproject_id : readPlace('tovin_selected_subproj_id')
  const place = projectId ? { projectId, subprojectId } : await askForPlace(workspace, conversationId)
  if (place) workspace.projects.moveTo(place)
}

async function askForPlace({ server }: Pick<Workspace, 'server'>, conversationId: string) {
  const path = `/api/conversations/${encodeURIComponent(conversationId)}`
  const { ok, body } = await server.get<{ project_id?: string; subproject_id?: string | null }>(path)
  return ok && body?.project_id ? { projectId: body.project_id, subprojectId: body.subproject_id ?? null } : null
}

import { ref } from 'vue'
import { generateUUID } from '@/platform/ids'
import { PATIENCE_MS, patiently } from '@/platform/requests/patience'
import { folded } from '@/text/folded'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Catalog } from '../catalog/createCatalog'

type Neighbours = Pick<Workspace, 'conversations' | 'factory' | 'projects' | 'screens' | 'server'>

/** A conversation by its name. */
export interface Wanted {
  title: string
  /** Another title under which it may go, in lower case. */
  isMeant(title: string): boolean
}

export interface Opened {
  id: string
  title: string
  /** There was none by that name yet. */
  isNew: boolean
}

/**
 * Brings a conversation of the factory's project on screen, and begins it where there is none. Each of these steps may
 * wait for the server: whoever has asked for another one since, or has gone elsewhere, is not called back.
 */
export function createOpening(workspace: Neighbours, { activeFactoryProjectMeta, listedProject, projectId }: Catalog) {
  const { conversations, factory, projects, screens, server } = workspace
  const isOpeningConversation = ref(false)
  let latest = 0

  async function open(wanted: Wanted): Promise<Opened | null> {
    const own = ++latest
    isOpeningConversation.value = true
    const opened = await bring(wanted, () => own === latest)
    if (own === latest) isOpeningConversation.value = false
    return opened
  }

  async function bring(asked: Wanted, isStillWanted: () => boolean): Promise<Opened | null> {
    screens.switchMainScreen('chat')
    const id = projectId.value
    const project = listedProject(id)
    if (project && project.id !== projects.selectedProject.value?.id)
      await patiently(projects.selectProject(project, null, true))
    if (!isStillWanted()) return null

    // What the workspace does not list has its conversations in the selected project: elsewhere nobody would find them.
    const home = (project ?? projects.selectedProject.value)?.id ?? id
    const wanted = project ? asked : underProjectName(asked.title)
    const known = conversations.conversations.value.find((one) => isWanted(one, home.toLowerCase(), wanted))
    const opened = known ? { id: known.id, title: known.title!, isNew: false } : await begin(wanted.title.trim(), home)
    if (!isStillWanted() || !opened) return null
    if (conversations.loadedConversationId.value !== opened.id)
      await patiently(conversations.loadConversation(opened.id))
    if (!isStillWanted() || conversations.activeConversationId.value !== opened.id) return null
    conversations.isMobileSidebarOpen.value = false
    factory.closeFactoryModalSafe()
    factory.activeTaskDmsContext.value = null
    return opened
  }

  /** Keeps it apart from the selected project's own, whose agents and tasks go by the same names. */
  function underProjectName(title: string): Wanted {
    const { name } = activeFactoryProjectMeta.value
    return { title: title.startsWith(name) ? title : `${name} • ${title}`, isMeant: () => false }
  }

  function isWanted(one: Conversation, id: string, wanted: Wanted) {
    const title = one.title?.trim().toLowerCase()
    if (!title || one.is_closed || (one.project_id || 'tovin').toLowerCase() !== id) return false
    if (conversations.isStatelessOrCatalogConv(one)) return false
    return title === wanted.title.trim().toLowerCase() || wanted.isMeant(title)
  }

  async function begin(title: string, project_id: string): Promise<Opened | null> {
    const before = conversations.activeConversationId.value
    const { ok, body } = await server.post<{ id?: string; conversation?: { id?: string } }>(
      '/api/conversations',
      { project_id, title },
      { signal: AbortSignal.timeout(PATIENCE_MS) },
    )
    if (conversations.activeConversationId.value !== before) return null
    const id = ok && (body?.id ?? body?.conversation?.id)
    if (id) await patiently(conversations.fetchConversations(false, true))
    return { id: id || beginHere(title, project_id), title, isNew: true }
  }

  /** The server will hear of it with its first prompt. Listed as one that the user has named, it keeps its name. */
  function beginHere(title: string, project_id: string): string {
    const id = generateUUID()
    const entry = { id, title, custom_title: true, project_id, subproject_id: null, last_prompt_at: Date.now() / 1000 }
    conversations.conversations.value.unshift(entry)
    conversations.showConversation(id, title)
    return id
  }

  return { open, isOpeningConversation }
}

/** Whole words only: "Laboratuvar" does not name Bora. A blank text names nobody. */
export const containing = (part: string) => {
  const wanted = wordsOf(part)
  return (title: string) => wanted.trim() !== '' && wordsOf(title).includes(wanted)
}

const wordsOf = (text: string) =>
  ` ${
    folded(text)
      .match(/[\p{L}\p{N}]+/gu)
      ?.join(' ') ?? ''
  } `

export type OpenConversation = ReturnType<typeof createOpening>['open']

import type { Workspace } from '@/workspace'

type Neighbours = Pick<Workspace, 'conversations' | 'projects' | 'toast' | 'updates'>

/** What becomes of somebody who may not open the selected project, or may not any more. */
export function createForbidden({ conversations, projects, toast, updates }: Neighbours) {
  /** The server's list may name them all the same. */
  const refused = new Set<string>()
  let isLeading = false

  /** He goes on in the first project that is his. */
  async function leaveForbidden(reason: string) {
    const left = projects.placeOf().projectId
    refused.add(left)
    if (isLeading) return
    isLeading = true
    const { name = left } = projects.selectedProject.value ?? {}
    // His words were meant for no conversation that is there.
    const isWriting = updates.isUserWritingPrompt()
    await projects.fetchProjects()
    // Without the list, nobody knows whether it is about the project or the device.
    const isKnown = projects.listState.value === 'read'
    const first = () => projects.projectsList.value.find(({ id }) => isKnown && !refused.has(id))
    let next = first()
    while (next) {
      await projects.selectProject(next, null, isWriting)
      if (!refused.has(next.id)) break
      next = first()
    }
    isLeading = false
    refused.clear()
    projects.hasNoProject.value = !next && isKnown
    if (!next) return conversations.resetChatView(null)
    if (isWriting) conversations.startNewChat()
    toast.showGuideToast(`${reason} "${next.name}" açıldı.`, name, '🔒')
  }

  async function lookForProject() {
    await projects.fetchProjects()
    // To ask for the last one all the same would end in another, were it given back just then.
    if (!projects.projectsList.value.length) return
    projects.hasNoProject.value = !(await conversations.fetchConversations(true))
  }

  return { leaveForbidden, lookForProject }
}

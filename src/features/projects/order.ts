import { ref } from 'vue'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { ProjectOrder } from './contract'

/** Dragging a project to another place in the list, by mouse or finger. The list follows while it is dragged. */
export function createProjectOrder(workspace: Pick<Workspace, 'server' | 'projects'>): ProjectOrder {
  const { projectsList } = workspace.projects
  const draggingProjectIndex = ref<number | null>(null)
  const dragOverProjectIndex = ref<number | null>(null)
  let hasOrderChanged = false

  function moveProjectItem(from: number | null, to: number | null) {
    const list = [...projectsList.value]
    if (from === null || to === null || from === to || !(from in list) || !(to in list)) return
    list.splice(to, 0, ...list.splice(from, 1))
    projectsList.value = list
    draggingProjectIndex.value = dragOverProjectIndex.value = to
    hasOrderChanged = true
  }

  async function saveProjectOrder() {
    const ids = projectsList.value.map(({ id }) => id)
    localStore.writeJson('tovin_projects_order', ids)
    const { status } = await workspace.server.post('/api/projects/reorder', { project_ids: ids })
    if (status === 0) console.warn('Proje sıralaması kaydedilemedi:', 'yanıt gelmedi')
  }

  function begin(index: number) {
    draggingProjectIndex.value = dragOverProjectIndex.value = index
    hasOrderChanged = false
  }

  const moveTo = (index: number) => {
    if (draggingProjectIndex.value !== null) moveProjectItem(draggingProjectIndex.value, index)
  }

  /** A drop is followed by the drag's end: whichever comes first saves. */
  function end() {
    draggingProjectIndex.value = dragOverProjectIndex.value = null
    if (!hasOrderChanged) return
    hasOrderChanged = false
    void saveProjectOrder()
  }

  return {
    draggingProjectIndex,
    dragOverProjectIndex,
    moveProjectItem,
    saveProjectOrder,
    onProjectDragStart({ dataTransfer }, index) {
      begin(index)
      if (!dataTransfer) return
      dataTransfer.effectAllowed = 'move'
      dataTransfer.setData('text/plain', String(index))
    },
    onProjectDragOver(event, index) {
      if (draggingProjectIndex.value === null) return
      event.preventDefault()
      if (event.dataTransfer) event.dataTransfer.dropEffect = 'move'
      moveTo(index)
    },
    onProjectDragEnter(index) {
      if (draggingProjectIndex.value === null) return
      dragOverProjectIndex.value = index
      moveTo(index)
    },
    onProjectDrop(index) {
      moveTo(index)
      end()
    },
    onProjectDragEnd: end,
    onProjectTouchStart: (_event, index) => begin(index),
    onProjectTouchMove({ touches }) {
      const touch = touches[0]
      if (draggingProjectIndex.value === null || !touch) return
      const entry = document.elementFromPoint(touch.clientX, touch.clientY)?.closest('[data-project-index]')
      const index = Number.parseInt(entry?.getAttribute('data-project-index') ?? '', 10)
      if (!Number.isNaN(index)) moveTo(index)
    },
    onProjectTouchEnd() {
      if (draggingProjectIndex.value !== null) end()
    },
  }
}

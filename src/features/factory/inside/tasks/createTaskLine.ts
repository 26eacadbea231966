/*
 * Holds what the task tree and the breadcrumb of the selected department show, and carries out
 * what the owner does to tasks there. The views are computed from the line and from
 * place.currentDept, so they follow a switch of department as well as a change of status. Changes
 * to tasks go through changeByHand, never straight to the task, and resetting asks first. A short
 * message follows a reset or a toggled task, but not a toggled substep.
 */
import { computed, reactive, ref } from 'vue'
import { resetTask, tasksOf, type FactoryLine } from '@/text/factory/line'
import type { FactorySubstep, FactoryTask } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import type { ChangeByHand } from '../chatSync/createChatSync'
import type { Place } from '../place'
import { toggleDone, toggleSubstep } from './changes'
import { filterGroups, isDone, overallProgressOf, shortTitleOf, type TreeFilter } from './progress'

interface Neighbours {
  line: FactoryLine
  place: Place
  tell(words: string, forMs: number): void
  changeByHand: ChangeByHand
}

/** The selected department's tasks in their order, and what the owner changes of them by hand. */
export function createTaskLine(
  { questions }: Pick<Workspace, 'questions'>,
  { line, place, tell, changeByHand }: Neighbours,
) {
  const showPipelineTreeCard = ref(false)
  const pipelineTreeFilter = ref<TreeFilter>('all')
  const treeExpandedTaskIds = ref<string[]>([])

  // The mean of the departments' rounded percentages, so a small department weighs as much as a
  // large one.
  const overallProgress = computed(() => overallProgressOf(line.departments))
  // An entry has a status of its own, with "pending" in place of an empty one, which lets isDone
  // count entries as it counts tasks. The task itself comes along for the actions.
  const pipelineBreadcrumb = computed(() =>
    tasksOf(place.currentDept).map((task) => ({
      code: task.code,
      shortTitle: shortTitleOf(task),
      status: task.status || 'pending',
      task,
    })),
  )
  const pipelineCompletedCount = computed(() => pipelineBreadcrumb.value.filter(isDone).length)
  // With "all" these are the department's own groups; otherwise they are copies that still hold
  // the original tasks, so that a change made through the tree reaches the line.
  const filteredTreeGroups = computed(() => filterGroups(place.currentDept.groups, pipelineTreeFilter.value))

  function togglePipelineTreeCard() {
    showPipelineTreeCard.value = !showPipelineTreeCard.value
    // Closing leaves the expanded tasks as they are, and so does opening while at least one is
    // expanded. Only with none expanded does opening unfold each task that has substeps.
    if (!showPipelineTreeCard.value || treeExpandedTaskIds.value.length) return
    treeExpandedTaskIds.value = tasksOf(place.currentDept)
      .filter(({ substeps }) => substeps?.length)
      .map(({ id }) => id)
  }

  const isTreeTaskExpanded = (taskId: string) => treeExpandedTaskIds.value.includes(taskId)

  function toggleTreeTaskExpand(taskId: string) {
    treeExpandedTaskIds.value = isTreeTaskExpanded(taskId)
      ? treeExpandedTaskIds.value.filter((id) => id !== taskId)
      : [...treeExpandedTaskIds.value, taskId]
  }

  // Changes nothing until the question is answered, and nothing at all if the answer is no.
  async function resetTaskStep(task: FactoryTask) {
    const { code, title } = task
    const isSure = await questions.ask({
      title: 'Görev sıfırlansın mı?',
      text: `Görev [${code} - ${title}] durumunu başa sarmak (Pending/Sıfırla) istediğinize emin misiniz?`,
      confirm: 'Sıfırla',
    })
    if (!isSure) return
    changeByHand(task, resetTask)
    tell(`↺ Görev [${code}] sıfırlandı ve başa alındı.`, 3000)
  }

  // The message depends on the state after the change, so isDone has to be read once changeByHand
  // has run: a task that was pending is by then reported as completed.
  function toggleTaskDone(task: FactoryTask) {
    changeByHand(task, toggleDone)
    const named = `[${task.code}] ${task.title}`
    tell(isDone(task) ? `✓ ${named} tamamlandı!` : `⏳ ${named} bekleyen duruma alındı.`, 3000)
  }

  // Wrapped in a function because toggleSubstep needs the substep as well as the task. The task is
  // still the one named to changeByHand, since its own status and gate may change along with the
  // substep.
  const toggleSubstepDone = (substep: FactorySubstep, task: FactoryTask) =>
    changeByHand(task, () => toggleSubstep(substep, task))

  // reactive unwraps the refs, so users read and set pipelineTreeFilter without .value. Taking a
  // property out by destructuring would lose the link to it.
  return reactive({
    overallProgress,
    pipelineBreadcrumb,
    pipelineCompletedCount,
    filteredTreeGroups,
    showPipelineTreeCard,
    pipelineTreeFilter,
    togglePipelineTreeCard,
    isTreeTaskExpanded,
    toggleTreeTaskExpand,
    resetTaskStep,
    toggleTaskDone,
    toggleSubstepDone,
  })
}

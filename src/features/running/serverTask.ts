import { statusTexts, taskLine, waitOf } from '@/text/turns/turnStatus'
import { writtenPrompt } from '@/text/prompts/continuation'
import type { Conversation } from '@/wire/conversations'
import type { Project } from '@/wire/projects'
import type { ServerTask } from '@/wire/tasks'
import type { RunningConversation } from './contract'
import { isNamedModel } from '@/wire/cards'

/** What the page knows beside the task itself. */
export interface TaskSurroundings {
  entry: RunningConversation
  listed: Conversation | undefined
  projects: Project[]
  /** Where the open conversation lives and what it is called, when the task is its. */
  open: { projectId?: string; title: string } | null
  /** The start of the turn on this device's clock, when the task tells none. */
  startedAt: number
}

/** A registry entry as the server's task says it, filled up with what the page knows. */
export function entryOfTask(task: ServerTask, known: TaskSurroundings): RunningConversation {
  const { entry, listed, open } = known
  const wait = waitOf(task)
  // The list of conversations says only that a turn runs. What it does is known from before, unless it waited then.
  const isSilent = task.status === undefined && !('current_tool' in task) && entry.tunnelState !== 'waiting'
  const projectId = task.project_id || entry.projectId || listed?.project_id || open?.projectId || 'tovin'
  const subprojectId = firstGiven(task.subproject_id, entry.subprojectId, listed?.subproject_id) || null
  const project = known.projects.find(({ id }) => id === projectId)
  const subproject = project?.subprojects?.find(({ id }) => id === subprojectId)
  return {
    projectId,
    projectName: task.project_name || project?.name || entry.projectName || projectId.toUpperCase(),
    projectIcon: task.project_icon || project?.icon || entry.projectIcon || '📁',
    subprojectId,
    subprojectName: subprojectId && (task.subproject_name || subproject?.name || entry.subprojectName || null),
    subprojectIcon: subprojectId && (task.subproject_icon || subproject?.icon || entry.subprojectIcon || null),
    title: task.title || listed?.title || entry.title || open?.title || 'Proje Sohbeti',
    partNumber: task.part_number || listed?.part_number || entry.partNumber || null,
    prompt: writtenPrompt(task.prompt) || entry.prompt || entry.firstPromptText || '',
    firstPromptId: task.queue_item_id || task.item_id || entry.firstPromptId,
    promptSummary: task.prompt_summary || entry.promptSummary || '',
    queuedPrompts: Array.isArray(task.queued_prompts) ? task.queued_prompts : (entry.queuedPrompts ?? []),
    queuedPromptsCount: task.queued_prompts_count ?? entry.queuedPromptsCount ?? 0,
    startedAt: known.startedAt,
    model: (isNamedModel(task.model) ? task.model : entry.model) ?? null,
    tunnelState: wait ? 'waiting' : 'processing',
    queuePosition: wait?.position ?? 0,
    queueTotal: wait?.total ?? 0,
    lockedFile: task.locked_file || null,
    statusText: taskLine(task) ?? (isSilent ? entry.statusText : undefined) ?? statusTexts.atWork,
    activeTool: isSilent ? (entry.activeTool ?? null) : (task.current_tool ?? null),
  }
}

/** A sub-project that is null was named: there is none. */
const firstGiven = (...values: (string | null | undefined)[]) => values.find((value) => value !== undefined)

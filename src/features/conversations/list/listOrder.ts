import type { Place } from '@/features/projects/contract'
import type { Conversation } from '@/wire/conversations'

/** Epoch seconds of the last prompt. */
export const promptTime = ({ last_prompt_at, mtime }: Conversation) => last_prompt_at || mtime || 0

export const newestPromptFirst = (one: Conversation, other: Conversation) => promptTime(other) - promptTime(one)

/** A conversation that names no project is one of the root project. */
export const livesIn = ({ project_id }: Conversation, { projectId }: Place) => (project_id || 'tovin') === projectId

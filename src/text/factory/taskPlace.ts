import type { Conversation } from '@/wire/conversations'
import type { Project } from '@/wire/projects'
import { factoryProjects } from './projects'
import { folded } from '../folded'

/** By what the conversation of a task or an agent is known. */
export interface TaskPlace {
  /** As the workspace lists it. */
  projectId: string
  title: string
  /** Any title that holds these words names it, too. */
  about: string
  /** The names of other agents: a title of theirs may hold these words, too. */
  others?: string[]
  /** What stood open there: comes first, and takes the prompt where there is none of that name. */
  openId?: string | null
}

/**
 * Where the conversation of a task or an agent is to be found. What the workspace does not list has its conversations in
 * the selected project, under its own name: elsewhere nobody would find them, and the names are the same in all projects.
 */
export function taskPlace(
  { listed, selected }: { listed: Project[]; selected: Project | null },
  factoryProjectId: string,
  { title, about, others }: Pick<TaskPlace, 'title' | 'about' | 'others'>,
): TaskPlace {
  const withId = <One extends { id: string }>(list: One[]) =>
    list.find(({ id }) => id.toLowerCase() === factoryProjectId.toLowerCase())
  const own = withId(listed)
  if (own || !selected) return { projectId: own?.id ?? factoryProjectId, title: title.trim(), about, others }
  const name = withId(factoryProjects)?.name ?? factoryProjectId
  return { projectId: selected.id, title: title.startsWith(name) ? title : `${name} • ${title}`, about: '' }
}

const titleOf = ({ title = '' }: Pick<Conversation, 'title'>) => title.trim().toLowerCase()

/** Tells the conversation that has this very title. */
export const titled = (wanted: TaskPlace) => (one: Conversation) => titleOf(one) === titleOf(wanted)

/** Tells those that go by such a name. */
export function named(wanted: TaskPlace) {
  const part = wordsOf(wanted.about)
  const others = wanted.others?.map((name) => name.toLowerCase()) ?? []
  const isAnothers = (title: string) =>
    others.some((name) => title.startsWith(`${name}: `) || title.endsWith(` • ${name}`))
  return (one: Conversation) =>
    titled(wanted)(one) || (part.trim() !== '' && wordsOf(titleOf(one)).includes(part) && !isAnothers(titleOf(one)))
}

/** Whole words only: "Laboratuvar" does not name Bora. A blank text names nobody. */
const wordsOf = (text: string) =>
  ` ${
    folded(text)
      .match(/[\p{L}\p{N}]+/gu)
      ?.join(' ') ?? ''
  } `

import { folded } from '@/text/folded'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { TaskPlace } from '../../contract'
import { defaultProjects } from '../seed/projects'

/**
 * Where the conversation of a task or an agent is to be found. What the workspace does not list has its conversations in
 * the selected project, under its own name: elsewhere nobody would find them, and the names are the same in all projects.
 */
export function taskPlace(
  { projects }: Pick<Workspace, 'projects'>,
  factoryProjectId: string,
  { title, about }: Pick<TaskPlace, 'title' | 'about'>,
): TaskPlace {
  const withId = <One extends { id: string }>(list: One[]) =>
    list.find(({ id }) => id.toLowerCase() === factoryProjectId.toLowerCase())
  const listed = withId(projects.projectsList.value)
  const selected = projects.selectedProject.value
  if (listed || !selected) return { projectId: listed?.id ?? factoryProjectId, title: title.trim(), about }
  const name = withId(defaultProjects)?.name ?? factoryProjectId
  return { projectId: selected.id, title: title.startsWith(name) ? title : `${name} • ${title}`, about: '' }
}

/** Tells the conversations that go by such a name. */
export function named({ title, about }: TaskPlace) {
  const [whole, part] = [title.trim().toLowerCase(), wordsOf(about)]
  return (one: Conversation) => {
    const its = one.title?.trim().toLowerCase()
    return Boolean(its) && (its === whole || (part.trim() !== '' && wordsOf(its!).includes(part)))
  }
}

/** Whole words only: "Laboratuvar" does not name Bora. A blank text names nobody. */
const wordsOf = (text: string) =>
  ` ${
    folded(text)
      .match(/[\p{L}\p{N}]+/gu)
      ?.join(' ') ?? ''
  } `

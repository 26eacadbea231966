import { withoutComments } from '@/text/prompts/envelope'
import { untitled } from '@/wire/cards'
import type { Workspace } from '@/workspace'
import type { NoticeContext } from '../contract'
import { encodeNotificationPayload } from '../following/encodeTarget'
import { beginningOf, untold } from './topic'

/** What one notice says, and where it leads. */
export interface NotificationContent {
  notifTitle: string
  notifBody: string
  projLogoUrl: string
  targetPayload: string
  targetConvId: string | null
  /** The conversation's title without the project's name. */
  cleanConvTitle: string
  projName: string
  projIcon: string
}

const PREFIX_LENGTH = 80
const TITLE_LENGTH = 30

/** The company's own projects, for a notice that arrives before their list. */
const knownNames: Record<string, string> = {
  tovin: 'Tovin',
  yorun: 'Tovin Yorun',
  pendro: 'Pendro',
  drevmark: 'Drevmark',
  holvet: 'Tovin.Holvet',
  tirun: 'Tovin.Tirun',
  kuloterin: 'KuloTerin',
}

type Neighbours = Pick<Workspace, 'conversations' | 'projects'>

/** Words a notice so that it says by itself which project and which conversation it is about. */
export function createWording(workspace: Neighbours) {
  return function buildPhoneNotificationPayload(
    context: NoticeContext,
    rawText: string,
    suffix: string,
  ): NotificationContent {
    const { projectsList, selectedProject, selectedSubproject, ...look } = workspace.projects
    const projectId = context.projectId || selectedProject.value?.id || 'tovin'
    const isOfSelection = projectId === selectedProject.value?.id
    const subprojectId = context.subprojectId || (isOfSelection && selectedSubproject.value?.id) || null
    const conversationId = context.conversationId || workspace.conversations.activeConversationId.value
    const project = projectsList.value.find(({ id, code }) => id === projectId || isSameWord(code, projectId))
    const subproject = project?.subprojects?.find(({ id }) => id === subprojectId)

    const icons = [context.projectIcon, subproject?.icon, project?.icon].filter(Boolean)
    const isWritten = icons[0] && !look.isImageIcon(icons[0])
    const projIcon = isWritten ? icons[0]! : look.getProjectEmoji(projectId)
    const projName = context.projectName || subproject?.name || project?.name || (knownNames[projectId] ?? projectId)
    const title =
      titleOf(context, conversationId) || context.agentName || beginningOf(rawText, TITLE_LENGTH) || 'Sohbet'
    const cleanConvTitle = withoutProjects(title, projName, projectsList.value)

    return {
      notifTitle: `${projIcon} [${projName}] ${cleanConvTitle} — ${suffix}`,
      notifBody: bodyOf(rawText, projName),
      projLogoUrl: icons.find(look.isImageIcon) ?? look.getProjectLogoUrl(projectId),
      targetPayload: encodeNotificationPayload({
        projectId,
        subprojectId,
        conversationId,
        messageId: context.messageId || null,
        promptPrefix: withoutComments(context.promptText || rawText).slice(0, PREFIX_LENGTH),
      }),
      targetConvId: conversationId,
      cleanConvTitle,
      projName,
      projIcon,
    }
  }

  /** Empty while the conversation has no title of its own. */
  function titleOf({ conversationTitle }: NoticeContext, id: string | null): string {
    const { activeConversationId, activeConversationTitle, conversations } = workspace.conversations
    const title =
      conversationTitle ||
      conversations.value.find((conversation) => conversation.id === id)?.title ||
      (id === activeConversationId.value ? activeConversationTitle.value : '')
    return title.trim() === untitled ? '' : title.trim()
  }
}

const isSameWord = (one: string | undefined, other: string) => one?.toLowerCase() === other.toLowerCase()

/** What joins a project's name to the words around it. */
const joints = ' :—–-'

function withoutJoints(text: string, side: 'start' | 'end'): string {
  let [from, to] = [0, text.length]
  if (side === 'start') while (from < to && joints.includes(text[from]!)) from++
  else while (to > from && joints.includes(text[to - 1]!)) to--
  return text.slice(from, to).trim()
}

const literally = (name: string) => name.trim().replace(/[\\^$.*+?()[\]{}|/]/g, '\\$&')

/** The name counts where it stands as a word of its own, also in brackets. */
function withoutNameAtStart(text: string, name: string): string {
  const found = new RegExp(`^(?:\\[ *${literally(name)} *\\]|${literally(name)}(?![\\p{L}\\p{N}_'’]))`, 'iu').exec(text)
  return found ? withoutJoints(text.slice(found[0].length), 'start') : text
}

function withoutNameAtEnd(text: string, name: string): string {
  const found = new RegExp(`(?:\\[ *${literally(name)} *\\]|(?<![\\p{L}\\p{N}_])${literally(name)})$`, 'iu').exec(text)
  return found ? withoutJoints(text.slice(0, found.index), 'end') : text
}

const withoutName = (text: string, name: string) =>
  name.trim() ? withoutNameAtEnd(withoutNameAtStart(text, name), name) : text

/** The notice names the project already. A title that says nothing else stays. */
function withoutProjects(title: string, projectName: string, projects: { name: string }[]): string {
  const others = projects.map(({ name }) => name).filter((name) => name?.trim())
  return others.reduce(withoutNameAtStart, withoutName(title, projectName)) || title
}

/** What the title's last words say already, with the pictures behind it. */
const status =
  /(?:^| )(?:[—–-] )?(?:yan[ıi]tland[ıi]|soru soruyor|karar (?:al[ıi]nd[ıi]|verildi))(?:[ \u2700-\u27BF\u{1F300}-\u{1F9FF}]|\uFE0F)*$/iu
const statusWord = /(?<![\p{L}\p{N}_])yan[ıi]tland[ıi](?![\p{L}\p{N}_])/giu

function bodyOf(text: string, projectName: string): string {
  const words = text
    .trim()
    .replace(/^[#\s]+/m, '')
    .replace(/\s+/g, ' ')
    .replace(/^(?:konu|özet): */i, '')
  const body = withoutName(words, projectName).replace(status, '').replace(statusWord, '')
  return withoutJoints(withoutJoints(body, 'start'), 'end').replace(/ +/g, ' ') || untold
}

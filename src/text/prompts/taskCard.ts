import type { ChatMessage } from '@/wire/conversations'
import { sanitizeUserPromptText } from './envelope'
import { endOfLine, searchIn, skip } from './scan'

/** What a card shows of a structured task prompt in place of its long text. */
export interface TaskCardMeta {
  isDualLayerTaskCard: true
  taskCode: string
  taskTitle: string
  agentName: string
  agentRole: string
  deptName: string
  /** What the user added to the prompt. */
  userText: string
  // What its sender hands over besides; no card shows it.
  projectId?: string
  systemDirectiveSnippet?: string
  expectedFile?: string
  approvalGate?: object | null
}

const defaultTitle = 'Yapılandırılmış Görev'
const defaultAgent = 'Uzman Ajan'

const signs = [
  'TOVIN YAPILANDIRILMIŞ GÖREV İSTEMİ',
  'Master Orchestrator',
  'Yaratım Alanı konveyörünü',
  'KULLANICI EK DİREKTİFİ:',
  '📌 BAŞLANGIÇ ADIMI:',
  '🎯 HEDEF ÇIKTI SÖZLEŞMESİ:',
  '⚡ SIRALI İCRA ZİNCİRİ:',
]

const isTask = (text: string) => signs.some((sign) => text.includes(sign))

/** Reads a structured task prompt; null when the text is none. */
export function extractTaskCardMetaFromText(stored: unknown): TaskCardMeta | null {
  if (typeof stored !== 'string' || !isTask(stored)) return null
  // A reply that quotes a task is none.
  const text = sanitizeUserPromptText(stored)
  if (!isTask(text)) return null
  const task = taskInHeader(text) ?? taskInBullet(text)
  const agent = agentIn(text)
  return {
    isDualLayerTaskCard: true,
    taskCode: task?.code ?? '',
    taskTitle: task?.title || defaultTitle,
    agentName: agent?.name || defaultAgent,
    agentRole: agent?.role ?? '',
    deptName: departmentIn(text),
    userText: noteIn(text),
  }
}

interface Task {
  code: string
  title: string
}

/** "[Görev 2.1: Başlık]" */
function taskInHeader(text: string): Task | null {
  const headers = searchIn(text, /\[Görev\s/i)
  const ends = searchIn(text, /[\]\n]/)
  for (let header = headers(0); header;) {
    const end = ends(header.end)
    if (!end) return null
    const isClosed = text[end.start] === ']'
    const [, code, title] =
      (isClosed && /^\s*([a-z0-9._-]+)(?::|\s+-|\s)\s*([^]+)$/i.exec(text.slice(header.end, end.start))) || []
    if (code && title?.trim()) return { code, title: title.trim() }
    header = headers(isClosed ? header.end : end.end)
  }
  return null
}

/** "• **Görev Başlığı:** [2.1] Başlık" */
function taskInBullet(text: string): Task | null {
  const value = bulletValue(text, 'Görev(?: Başlığı)?')
  if (!value) return null
  const [bracket = '', code = ''] = /^\[(?:Görev\s+)?([^\]]+)\]/i.exec(value) ?? []
  const [title = ''] = value.slice(bracket.length).split('*')
  return { code: code.trim(), title: title.replace(/^[:\s-]+/, '').trim() }
}

const departmentIn = (text: string) => plain((bulletValue(text, 'Departman') ?? '').split('*')[0]!)

/** What a bullet line says behind its name. */
function bulletValue(text: string, name: string): string | null {
  const found = searchIn(text, new RegExp(`[•*-]\\s*(?:\\*\\*)?${name}(?:\\*\\*)?:`, 'i'))(0)
  return found && valueAt(text, found.end)
}

/** The rest of the line, or the next line when nothing follows on this one, without the marks of bold print. */
function valueAt(text: string, from: number): string {
  let start = skip(text, from, /\s/)
  if (text.startsWith('**', start)) start = skip(text, start + 2, /\s/)
  return text.slice(start, endOfLine(text, start))
}

const LONGEST_NAME = 160
const nameAndRole = /^([^(]+(?:\([^)]*\)\s*(?=\())*)(?:\(([^)]*)\))?$/

/**
 * "Sorumlu Uzman Ajan: Ad (Rol)". What some agents are stands in their name, too: "Ad (Operatör) (Rol)". A line that goes
 * on behind the role is a sentence, not a name.
 */
function agentIn(text: string): { name: string; role: string } | null {
  const labels = searchIn(text, /(?:Sorumlu Uzman Ajan|Görevli Uzman Ajan|Sorumlu Ajan|Uzman Ajan):/i)
  for (let label = labels(0); label; label = labels(label.end)) {
    const value = valueAt(text.slice(0, label.end + LONGEST_NAME), label.end)
    const [, name, role = ''] = nameAndRole.exec(value.split('**')[0]!.trimEnd()) ?? []
    if (name?.trim() && value.length < LONGEST_NAME) return { name: plain(name), role: plain(role) }
  }
  return null
}

function noteIn(text: string): string {
  const header = searchIn(text, /💬 KULLANICI EK DİREKTİFİ:|(?=\n\n\[Eklenen İstem\]:)/i)(0)
  if (!header) return ''
  const end = searchIn(text, /\n={10}/)(header.end)
  return text.slice(header.end, end?.start).trim()
}

const plain = (text: string) => text.replace(/[*_#]/g, '').trim()

/** Lays what a card already carries over what its text says; a placeholder yields to the text. */
export function mergeTaskCardMeta(read: TaskCardMeta, existing: Partial<TaskCardMeta> | null | undefined) {
  if (!existing) return read
  const merged = { ...read, ...existing }
  for (const field of ['taskCode', 'agentRole', 'deptName', 'userText'] as const) merged[field] ||= read[field]
  if (!merged.taskTitle || merged.taskTitle === defaultTitle) merged.taskTitle = read.taskTitle
  if (!merged.agentName || merged.agentName === defaultAgent) merged.agentName = read.agentName
  return merged
}

/** The task that a prompt's card shows, if it is one. Once the prompt was edited, its text alone tells. */
export const shownTask = ({ text, taskCardMeta, _isEdited }: ChatMessage) =>
  _isEdited ? extractTaskCardMetaFromText(text) : (taskCardMeta as Partial<TaskCardMeta> | null | undefined)

/** How a prompt shows as a task card: what its text says, under what it was handed over with. */
export function taskCardOf({ text, taskCardMeta }: ChatMessage) {
  const given = taskCardMeta as Partial<TaskCardMeta> | null | undefined
  const read = extractTaskCardMetaFromText(text)
  const meta = read ? mergeTaskCardMeta(read, given) : given ? { ...given } : null
  return { isDualLayerTaskCard: meta !== null, taskCardMeta: meta }
}

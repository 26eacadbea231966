import { isRunningTool } from '@/text/turns/toolCalls'
import { formatToolArgs } from '@/text/turns/toolTexts'
import type { ChatMessage } from '@/wire/conversations'
import type { ToolCall } from '@/wire/tasks'

/** What a running tool does, in the words that it has for it. */
export const toolActivity = ({ action, summary, parameters, name }: ToolCall) =>
  action || summary || formatToolArgs(parameters) || name || ''

/**
 * A tool's state has changed: it takes the place of the running call of the same name. A call that was given up for
 * done, because another prompt joined the turn, may still bring its result.
 */
export function updateToolCall(card: ChatMessage, tool: ToolCall) {
  const calls = (card.toolCalls ??= [])
  const isSame = (call: ToolCall) => call.name === tool.name
  const running = calls.findIndex((call) => isSame(call) && isRunningTool(call))
  const place = running < 0 && hasResult(tool) ? calls.findIndex((call) => isSame(call) && !hasResult(call)) : running
  if (place < 0) card.toolCalls.push(tool)
  else card.toolCalls[place] = tool
}

const hasResult = (call: ToolCall) => !isRunningTool(call) && (call.output !== undefined || call.duration !== undefined)

/** A call is announced, maybe more than once. */
export function addToolCall(card: ChatMessage, call: ToolCall) {
  const calls = (card.toolCalls ??= [])
  if (!calls.some((known) => signatureOf(known) === signatureOf(call))) card.toolCalls.push(call)
}

const signatureOf = ({ id, name, parameters, args }: ToolCall) =>
  id ? String(id) : `${name}:${JSON.stringify(parameters || args || '')}`

/** The tool with which an agent turns to the owner; its name may have a namespace in front. */
export const asksOwner = ({ name }: ToolCall) => /(^|:)ask_question$/.test(name?.toLowerCase() ?? '')

/** What the agent wants to know; empty where the call does not say. */
export function questionOf({ parameters, args }: ToolCall): string {
  const asked = (parameters || args || {}) as { questions?: unknown; question?: unknown; Prompt?: unknown }
  const questions = Array.isArray(asked.questions) ? asked.questions : []
  const texts = questions.map((one) => (one as { question?: unknown } | null)?.question || one)
  return texts.filter((text) => typeof text === 'string').join(' | ') || String(asked.question || asked.Prompt || '')
}

import { haveSameWords } from '@/text/prompts/envelope'
import { normalizePromptMatch, promptsMatch } from '@/text/prompts/matching'
import { awaitsWords } from '@/text/prompts/spokenPrompts'
import { isLocalFile } from '@/wire/attachments'
import { isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import type { ServerTask } from '@/wire/tasks'

/** An entry as this device keeps it. */
export interface KeptItem extends QueueItem {
  /** Rises with every change that this device makes. 1 is the entry as it was written first, or as the server has it. */
  _version?: number
  /** The newest version that the server has confirmed; 0 once one has left this device. */
  _confirmed?: number
  /** When it was confirmed. Epoch milliseconds, as all times here. */
  _confirmedAt?: number
}

export const versionOf = ({ _version = 1 }: KeptItem) => _version
/** An older release has stored it: that kept no versions and told the server at once, so it may have run long ago. */
export const isUnaccounted = ({ _version }: KeptItem) => _version === undefined
/** The server does not hold the entry as it stands here: it is told again. */
export const isUnconfirmed = (item: KeptItem) => versionOf(item) !== item._confirmed
/** The server may have it, and may have started it. */
export const hasLeft = (item: KeptItem) => item._confirmed !== undefined || isUnaccounted(item)
/** It says something else than when it first left. */
export const isChanged = (item: KeptItem) => versionOf(item) > 1

export const hasFilesUnderWay = ({ attachments = [] }: KeptItem) => attachments.some(isLocalFile)

export interface QueueSources {
  /** What the server lists: the queue that runs. */
  server: (QueueItem | null)[]
  /** The list may be as old as this: it says nothing of entries that were confirmed later. */
  listedAt?: number
  /** This device's copies. The first one of an entry counts. */
  local: KeptItem[]
  running?: RunningPrompt | null
  /** The prompts that have been asked already, and their answers. */
  transcript?: readonly ChatMessage[]
  /** Entries that this device has just removed. */
  removed?: ReadonlySet<string>
  /** A time that the server wrote, in epoch seconds, as milliseconds of this device's clock. */
  deviceTime?: (epochSeconds: number) => number
}

export type RunningPrompt = Pick<ServerTask, 'queue_item_id' | 'item_id' | 'prompt' | 'started_at'>

/**
 * The one queue out of the server's list and this device's copies. Entries are told apart by their ids; equal words
 * are not the same prompt. What the server lists waits, except for the entry that runs. What only this device has
 * waits as long as the server has neither confirmed it nor run it.
 */
export function mergeQueue(sources: QueueSources): KeptItem[] {
  const {
    server,
    listedAt = Infinity,
    local,
    running,
    transcript = [],
    removed = new Set(),
    deviceTime = (sec) => sec * 1000,
  } = sources
  const isThere = (item: QueueItem | null): item is QueueItem => Boolean(item?.id) && !removed.has(item!.id)
  const mayRun = (item: KeptItem) => isThere(item) && hasLeft(item)
  const copies = new Map(
    local
      .filter(isThere)
      .toReversed()
      .map((item) => [item.id, item]),
  )

  const listed = server.filter(isThere)
  const started = runningEntry([...listed, ...local.filter(mayRun)], running, deviceTime)
  const waiting = listed
    .filter((item) => item.id !== started?.id)
    .map((item, index) => ({
      ...withLocalEdit(item, copies.get(item.id), listedAt, deviceTime),
      _orderIdx: item.position ?? index,
    }))

  const isUnknownToList = (item: KeptItem) => isUnconfirmed(item) || (item._confirmedAt ?? 0) > listedAt
  const onlyHere = local.filter(
    (item) =>
      isThere(item) &&
      copies.get(item.id) === item &&
      isUnknownToList(item) &&
      !listed.some(({ id }) => id === item.id),
  )
  const answered = alreadyAsked(onlyHere, transcript)
  const unsent = onlyHere
    .filter((item) => item.id !== started?.id && !answered.has(item.id))
    .map((item) => ({ ...item, _orderIdx: item.position ?? local.indexOf(item) }))

  return [...waiting, ...unsent].toSorted(byOrder)
}

/**
 * An edit that the server has not confirmed, or has confirmed since the list was made, wins over what it lists, and
 * keeps the entry's place. A later edit of another device wins over a confirmed one. The words of a recording win over
 * the text that has kept their place, whichever is newer.
 */
export function withLocalEdit(
  item: QueueItem,
  copy: KeptItem | undefined,
  listedAt: number,
  deviceTime: (epochSeconds: number) => number,
): KeptItem {
  if (!copy) return { ...item, _version: 1, _confirmed: 1 }
  const { _projectId, _subprojectId, _confirmedAt = 0, is_editing = item.is_editing } = copy
  const _version = versionOf(copy)
  const { _isVoiceTranscribing } = item
  const own = { _projectId, _subprojectId, _confirmedAt, is_editing, _version, _confirmed: _version }
  // The server's copy may have its directives around the same words.
  const text = haveSameWords(item.text, copy.text) ? copy.text : item.text
  // Without a list of files, it has none any more.
  const kept = { ...item, ...own, text, _isVoiceTranscribing, attachments: item.attachments ?? [] }
  const isNews = isUnconfirmed(copy) && (isChanged(copy) || (isUnaccounted(copy) && Boolean(copy.updated_at)))
  const isListOlder = _confirmedAt > listedAt && !(deviceTime(timeOf(item.updated_at) / 1000) > _confirmedAt)
  if (awaitsWords(copy) || (!isNews && !isListOlder && !awaitsWords(item))) return kept
  return {
    ...kept,
    text: copy.text || item.text,
    _isVoiceTranscribing: copy._isVoiceTranscribing,
    attachments: copy.attachments ?? kept.attachments,
    updated_at: copy.updated_at ?? item.updated_at,
    _confirmed: isNews ? (copy._confirmed ?? 0) : _version,
  }
}

/**
 * The entry that is being answered. A turn that does not say which one it is has that of its words, if it was there
 * when the turn began.
 */
export function runningEntry(
  queue: QueueItem[],
  running: RunningPrompt | null | undefined,
  deviceTime: (epochSeconds: number) => number,
): QueueItem | undefined {
  const id = running?.queue_item_id || running?.item_id
  if (id) return queue.find((item) => item.id === id)
  if (!running?.prompt || !running.started_at) return undefined
  const startedAt = deviceTime(running.started_at)
  return queue.find((item) => timeOf(item.created_at) <= startedAt && hasWords(item, running.prompt))
}

/**
 * The entries that the transcript shows as asked: a started entry keeps its id. Equal words may be another prompt's, and
 * decide only where no account was kept.
 */
export function alreadyAsked(items: KeptItem[], transcript: readonly ChatMessage[]): Set<string> {
  const names = new Set(transcript.flatMap(({ id, queueId, db_task_id }) => [id, queueId, db_task_id]))
  const isAsked = (item: KeptItem) =>
    names.has(item.id) ||
    (isUnaccounted(item) && transcript.some((card) => isPrompt(card) && hasWords(item, card.text)))
  return new Set(items.filter(isAsked).map(({ id }) => id))
}

const hasWords = (item: QueueItem, text: string | undefined) =>
  promptsMatch(normalizePromptMatch(item.text), normalizePromptMatch(text))

/** Epoch milliseconds; not a number where there is no time. */
export const timeOf = (time: string | number | undefined) =>
  typeof time === 'number' ? time * 1000 : Date.parse(time ?? '')

/** As the server took them in, else by age. When an entry was last edited does not matter. */
function byOrder(one: KeptItem, other: KeptItem): number {
  if (one.seq_id && other.seq_id && one.seq_id !== other.seq_id) return one.seq_id - other.seq_id
  const apart = timeOf(one.created_at) - timeOf(other.created_at)
  if (Math.abs(apart) > 50) return apart
  return (one._orderIdx ?? 0) - (other._orderIdx ?? 0)
}

import type { QueueItem } from '../../src/wire/prompts.ts'
import { chooseScript, workFor } from '../agent/agent.ts'
import type { Company } from '../company.ts'
import { titleFor } from '../conversations/titles.ts'
import { type Circumstances, type Entry, isReady, nextToStart } from './rules.ts'

/** How long an entry of an unknown conversation waits for the request that names its project. */
const patience = 10_000

/** Starts the prompts that wait, each when its time has come. */
export function createStarter(company: Company) {
  const { queue, conversations, preferences, sockets } = company

  function look(entries: Entry[]): Circumstances {
    const now = Date.now()
    const mustWait = ({ conversation_id, project_id, seq_id }: Entry) =>
      conversations.find(conversation_id)?.is_queue_held ?? (!project_id && now - seq_id < patience)
    return {
      now,
      isSequential: preferences.read().queue_execution_mode === 'sequential',
      busy: new Set(company.turns.all().map(({ conversation_id }) => conversation_id)),
      held: new Set(entries.filter(mustWait).map(({ conversation_id }) => conversation_id)),
    }
  }

  function promptOf({ text, attachments = [], reply_to = null, model, asked_by }: Entry) {
    return { text, attachments, reply_to, model, asked_by }
  }

  function start(entry: Entry) {
    const { id, conversation_id, project_id, subproject_id } = entry
    const [item] = queue.list(conversation_id).filter((shown) => shown.id === id)
    const origin = { message_id: id, item_id: id }
    const turn = company.records.together(() => {
      const conversation =
        conversations.find(conversation_id) ?? conversations.create({ id: conversation_id, project_id, subproject_id })
      queue.leave(id)
      return company.ledger.begin(conversation, promptOf(entry), workFor(entry.text), origin)
    })
    sockets.sendToAll({ type: 'queue_popped', conversation_id, item_id: id, item })
    company.turns.launch(turn)
  }

  /** Lets a prompt run in a conversation of its own, next to the answer that runs in the one where it was written. */
  function startBeside(entry: Entry) {
    const { id, text, conversation_id: parent_conversation_id } = entry
    const parent = conversations.need(parent_conversation_id)
    const { project_id, subproject_id } = parent
    const topic = titleFor(text, entry.attachments ?? [])
    const title = `⚡ ${topic}`
    const last_step = company.turns.of(parent.id)?.step
    const turn = company.records.together(() => {
      const own = conversations.create({ project_id, subproject_id, title, custom_title: true, last_step })
      queue.leave(id)
      const origin = { message_id: id, item_id: id, parent_conversation_id }
      return company.ledger.begin(own, promptOf(entry), workFor(text), origin)
    })
    sockets.sendToAll({
      type: 'parallel_task_started',
      parallel_conversation_id: turn.conversation_id,
      parent_conversation_id,
      title,
      topic,
      project_id,
      subproject_id,
      prompt: turn.prompt,
      item_id: id,
      task_db_id: turn.id,
    })
    company.turns.launch(turn)
  }

  function startWaiting() {
    for (let next = findNext(); next; next = findNext()) start(next)
    const entries = queue.entries()
    const { isSequential, busy, now } = look(entries)
    if (isSequential) return
    const isBeside = (entry: Entry) => busy.has(entry.conversation_id) && chooseScript(entry.text).worksBeside
    entries.filter((entry) => isBeside(entry) && isReady(entry, now)).forEach(startBeside)
  }

  function findNext(): Entry | undefined {
    const entries = queue.entries()
    return nextToStart(entries, look(entries))
  }

  /** Ends the wait after a stop. */
  function release(conversationId: string) {
    if (conversations.find(conversationId)?.is_queue_held)
      conversations.change(conversationId, { is_queue_held: false })
  }

  /** Goes on after a stop, with the wanted entry where it is ready. */
  function runNext(conversationId: string, wanted?: QueueItem) {
    if (company.turns.of(conversationId)) return
    release(conversationId)
    if (wanted?.text.trim()) queue.add(conversationId, wanted)
    const entries = queue.entries(conversationId)
    const next = nextToStart([...entries.filter(({ id }) => id === wanted?.id), ...entries], look(entries))
    if (next) start(next)
  }

  return { startWaiting, release, runNext }
}

export type Starter = ReturnType<typeof createStarter>

import { randomUUID } from 'node:crypto'
import { workFor } from '../agent/agent.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import type { KeptConversation } from '../conversations/conversations.ts'
import { enveloped, wordsOf } from './envelope.ts'
import type { Prompt } from './ledger.ts'
import type { Parcel } from './parcel.ts'

export interface Receipt {
  status: 'running' | 'queued' | 'appended'
  conversation_id: string
  item_id?: string
  redirected_from_closed?: boolean
  target_title?: string
}

/**
 * The same prompt comes up to several times: over the socket, over HTTP, and again after a reload. It runs once, and
 * every copy gets the receipt of the first. Ids are the device's own: another one may have given the same.
 */
export function createDelivery(company: Company) {
  const { conversations, queue, sockets, turns } = company
  const receipts = company.records.shelf<Receipt>('receipts')

  const keyOf = (itemId: string, deviceId: string) => `${deviceId} ${itemId}`
  const receiptOf = ({ item_id }: Parcel, deviceId: string) =>
    item_id ? receipts.get(keyOf(item_id, deviceId)) : undefined
  const store = (receipt: Receipt, deviceId: string) =>
    receipt.item_id && receipts.put(keyOf(receipt.item_id, deviceId), receipt)

  function accept(parcel: Parcel, deviceId: string, asked_by: string): Receipt {
    const known = receiptOf(parcel, deviceId)
    if (known) return known
    const { attachments = [], reply_to = null, model } = parcel
    const text = wordsOf(parcel.prompt)
    if (!text.trim() && !attachments.length) throw new Refusal(400, 'İstem boş.')

    const { conversation, redirection } = findTarget(parcel, deviceId)
    const prompt = { text, attachments, reply_to, model, asked_by }
    const receipt = { conversation_id: conversation.id, item_id: parcel.item_id, ...redirection }
    const isAddition = parcel.action === 'append' || parcel.mode === 'append'
    const appended = isAddition && add(prompt, { ...receipt, status: 'appended' }, deviceId)
    if (appended) return appended

    const asksForQueue = parcel.force_queue || parcel.mode === 'queue'
    return asksForQueue || mustWait(conversation.id)
      ? enqueue(parcel, prompt, { ...receipt, status: 'queued' }, deviceId)
      : run(conversation, prompt, { ...receipt, status: 'running' }, deviceId, isAddition)
  }

  /** The conversation that takes the prompt: the named one, a new one, or what follows on a closed or merged one. */
  function findTarget(parcel: Parcel, deviceId: string) {
    const { project_id, subproject_id = null, title } = parcel
    const named = parcel.conversation_id || randomUUID()
    const id = conversations.currentIdOf(named)
    const chosen = title ? { title, custom_title: true } : {}
    const place = { id, project_id: project_id || 'tovin', subproject_id }
    const conversation = conversations.find(id) ?? conversations.create({ ...place, ...chosen })
    if (!conversation.is_closed && id === named) return { conversation }

    const next = conversation.is_closed ? company.topics.successorOf(conversation, deviceId) : conversation
    sockets.sendTo(deviceId, {
      type: 'conversation_redirected_from_closed',
      from_conversation_id: named,
      to_conversation_id: next.id,
      title: next.title,
    })
    return { conversation: next, redirection: { redirected_from_closed: true, target_title: next.title } }
  }

  function mustWait(conversationId: string): boolean {
    const isSequential = company.preferences.read().queue_execution_mode === 'sequential'
    return Boolean(turns.of(conversationId)) || (isSequential && turns.all().length > 0)
  }

  /**
   * An addition belongs to the running turn. Where none runs, it is a prompt like others, unless it is a late copy: one
   * that came without an id is known by its words.
   */
  function add(prompt: Prompt, receipt: Receipt, deviceId: string): Receipt | undefined {
    const { conversation_id, item_id } = receipt
    const turn = turns.of(conversation_id)
    const isCopy = !item_id && company.additions.hasTaken(conversation_id, prompt)
    if (turn && !isCopy) {
      const news = company.records.together(() => {
        store(receipt, deviceId)
        return company.additions.append(turn, prompt)
      })
      sockets.sendToAll(news)
    }
    return turn || isCopy ? receipt : undefined
  }

  function run(
    conversation: KeptConversation,
    prompt: Prompt,
    receipt: Receipt,
    deviceId: string,
    isAddition: boolean,
  ): Receipt {
    const { item_id } = receipt
    const turn = company.records.together(() => {
      store(receipt, deviceId)
      if (item_id) queue.leave(item_id)
      const origin = { message_id: `prompt_${randomUUID()}`, item_id }
      const begun = company.ledger.begin(conversation, prompt, workFor(prompt.text), origin)
      if (isAddition) company.additions.remember(conversation.id, prompt)
      return begun
    })
    turns.launch(turn)
    return receipt
  }

  function enqueue(parcel: Parcel, prompt: Prompt, receipt: Receipt, deviceId: string): Receipt {
    const { conversation_id } = receipt
    const id = parcel.item_id ?? `msg_queue_${Date.now()}_${randomUUID().slice(0, 4)}`
    company.records.together(() => {
      store(receipt, deviceId)
      queue.add(conversation_id, { id, ...prompt }, { model: prompt.model })
    })
    sockets.sendTo(deviceId, waiting(conversation_id, id, enveloped(prompt)))
    queue.announce(conversation_id)
    company.starter.startWaiting()
    return receipt
  }

  const waiting = (conversation_id: string, item_id: string, prompt: string) =>
    ({ type: 'ack', status: 'queued', conversation_id, item_id, prompt }) as const

  /** Tells a device that sent a copy over the socket how its prompt stands. */
  function repeat({ status, conversation_id, item_id }: Receipt, deviceId: string) {
    const turn = turns.of(conversation_id)
    const entry = queue.list(conversation_id).find(({ id }) => id === item_id)
    if (turn && (turn.item_id === item_id || status === 'appended'))
      sockets.sendTo(deviceId, company.announcements.running(turn))
    else if (entry) sockets.sendTo(deviceId, waiting(conversation_id, entry.id, entry.text))
    else sockets.sendTo(deviceId, { type: 'already_completed', conversation_id, item_id })
  }

  return { accept, receiptOf, repeat }
}

export type Delivery = ReturnType<typeof createDelivery>

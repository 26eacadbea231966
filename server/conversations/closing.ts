import type { Company } from '../company.ts'

/** A conversation closes when nothing runs or waits in it any more. */
export function createClosing(company: Pick<Company, 'conversations' | 'turns' | 'queue' | 'sockets'>) {
  const { sockets } = company
  const isBusy = (id: string) => Boolean(company.turns.of(id)) || company.queue.list(id).length > 0

  function lock(id: string) {
    const closed_at = Date.now() / 1000
    company.conversations.change(id, { is_closed: true, pending_close: false, closed_at, is_vaulted: true })
  }

  /** How the conversation stands after the wish to close it; all others are told. */
  function close(id: string, asker: string) {
    if (company.conversations.need(id).is_closed) return tell(id, 'closed', asker)
    const status = isBusy(id) ? 'pending_close' : 'closed'
    if (status === 'closed') lock(id)
    else company.conversations.change(id, { pending_close: true })
    return tell(id, status, asker)
  }

  function tell(id: string, status: 'pending_close' | 'closed', asker: string) {
    const conversation = company.conversations.show(company.conversations.need(id))
    sockets.sendToOthers(asker, { type: `conversation_${status}`, conversation_id: id, conversation })
    return { status, conversation }
  }

  function reopen(id: string, asker: string) {
    const facts = { is_closed: false, pending_close: false, closed_at: null, is_vaulted: false }
    const conversation = company.conversations.show(company.conversations.change(id, facts))
    sockets.sendToOthers(asker, { type: 'conversation_updated', conversation_id: id, conversation })
    return { status: 'open', conversation }
  }

  /** Keeps the promise of an earlier wish to close. */
  function closeIfDone(id: string) {
    if (!company.conversations.find(id)?.pending_close || isBusy(id)) return
    lock(id)
    const conversation = company.conversations.show(company.conversations.need(id))
    sockets.sendToAll({ type: 'conversation_closed', conversation_id: id, conversation })
  }

  return { close, reopen, closeIfDone }
}

export type Closing = ReturnType<typeof createClosing>

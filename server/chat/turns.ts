import { play } from '../agent/play.ts'
import type { Ending } from '../agent/stage.ts'
import type { Company } from '../company.ts'
import { createStream } from './streaming.ts'
import { type Finish, now, type Turn } from './turn.ts'

interface Running {
  turn: Turn
  controller: AbortController
}

/** The turns that run now, at most one in each conversation. */
export function createTurns(company: Company) {
  const running = new Map<string, Running>()

  /** Tells every device that a turn runs, and lets the agent work. */
  function launch(turn: Turn) {
    const controller = new AbortController()
    running.set(turn.conversation_id, { turn, controller })
    company.announcements.beginning(turn).forEach(company.sockets.sendToAll)
    void perform(turn, controller.signal)
  }

  async function perform(turn: Turn, signal: AbortSignal) {
    const ending = await play(turn.steps, createStream(turn, company), company.pace, signal).catch((error): Ending => {
      if (!signal.aborted) console.error(error)
      return { status: 'error', message: 'Ajan beklenmedik biçimde durdu.' }
    })
    if (!signal.aborted) finish(turn, ending, now())
  }

  function finish(turn: Turn, how: Finish, at: number) {
    running.delete(turn.conversation_id)
    close(turn, how, at)
    company.starter.startWaiting()
  }

  function close(turn: Turn, how: Finish, at: number) {
    company.ledger.end(turn, how, at)
    company.announcements.ending(turn, how, at).forEach(company.sockets.sendToAll)
    company.closing.closeIfDone(turn.conversation_id)
    company.providerAccounts.turnEnded(turn, how)
  }

  function cancel(conversationId: string) {
    const found = running.get(conversationId)
    found?.controller.abort()
    if (found) finish(found.turn, { status: 'cancelled' }, now())
  }

  /**
   * Ends what ran when the server stopped: as broken off, at the time when it was last heard of. Nothing that waits may
   * start before all of it has ended.
   */
  function recover() {
    for (const turn of company.ledger.leftOpen()) close(turn, { status: 'interrupted' }, turn.saved_at)
  }

  /** Stops working. What runs stays open in the records and is ended when the server is back. */
  function stop() {
    for (const { turn, controller } of running.values()) {
      controller.abort()
      company.ledger.save(turn)
    }
    running.clear()
  }

  return {
    of: (conversationId: string): Turn | undefined => running.get(conversationId)?.turn,
    all: (): Turn[] => [...running.values()].map(({ turn }) => turn),
    launch,
    cancel,
    recover,
    stop,
  }
}

export type Turns = ReturnType<typeof createTurns>

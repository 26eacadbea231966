import { play } from '../agent/play.ts'
import type { Ending } from '../agent/stage.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { diskFull } from '../failures.ts'
import { createStream } from './streaming.ts'
import { type Finish, now, type Turn } from './turn.ts'

const tryAgainAfter = 2000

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

  /** A turn ends when that is written down. While the disk is full it stays open: false. */
  function finish(turn: Turn, how: Finish, at: number): boolean {
    if (running.get(turn.conversation_id)?.turn !== turn) return true
    if (!company.records.ifPossible(() => company.ledger.end(turn, how, at))) {
      setTimeout(() => finish(turn, how, at), tryAgainAfter).unref()
      return false
    }
    running.delete(turn.conversation_id)
    tellEnd(turn, how, at)
    company.starter.startWaiting()
    return true
  }

  function tellEnd(turn: Turn, how: Finish, at: number) {
    company.announcements.ending(turn, how, at).forEach(company.sockets.sendToAll)
    company.closing.closeIfDone(turn.conversation_id)
    company.providerAccounts.turnEnded(turn, how)
  }

  function cancel(conversationId: string) {
    const found = running.get(conversationId)
    found?.controller.abort()
    if (found && !finish(found.turn, { status: 'cancelled' }, now())) throw new Refusal(507, diskFull)
  }

  /**
   * Ends what ran when the server stopped: as broken off, at the time when it was last heard of. Nothing that waits may
   * start before all of it has ended.
   */
  function recover() {
    const how: Finish = { status: 'interrupted' }
    for (const turn of company.ledger.leftOpen()) {
      company.ledger.end(turn, how, turn.saved_at)
      tellEnd(turn, how, turn.saved_at)
    }
  }

  /** Stops working. What runs stays open in the records and is ended when the server is back. */
  function stop() {
    for (const { turn, controller } of running.values()) {
      controller.abort()
      company.records.ifPossible(() => company.ledger.save(turn))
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

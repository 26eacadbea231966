import type { ChatEventFields } from '../../src/wire/events.ts'
import type { Stage } from '../agent/stage.ts'
import type { Company } from '../company.ts'
import { now, referTo, type Turn } from './turn.ts'

const betweenThoughts = '\n\n---\n\n'
const secondsBetweenSaves = 1

/** Streams what the agent does to every device, and keeps it. */
export function createStream(turn: Turn, company: Company): Stage {
  const { sockets } = company
  const { title, project_id, subproject_id } = company.conversations.need(turn.conversation_id)
  const place = { ...company.projects.describe(project_id, subproject_id), conversation_title: title }
  const { answer } = turn
  let isNewThought = true

  function update(fields: ChatEventFields['step_update']) {
    const { model, step: step_index } = turn
    const duration_seconds = Math.round(now() - turn.started_at)
    const event = { ...referTo(turn), ...place, model, step_index, duration_seconds, ...fields }
    sockets.sendToAll({ type: 'step_update', ...event })
    // A later save holds all of it.
    if (now() - turn.saved_at > secondsBetweenSaves) company.records.ifPossible(() => company.ledger.save(turn))
  }

  return {
    beginStep() {
      turn.step++
      turn.status = 'running'
      isNewThought = true
    },
    think(piece) {
      turn.status = 'thinking'
      answer.thought = (answer.thought ?? '') + (isNewThought && answer.thought ? betweenThoughts : '') + piece
      isNewThought = false
      update({ thought: piece })
    },
    say(piece) {
      answer.text += piece
      update({ text_delta: piece })
    },
    use(tool) {
      const isRunning = tool.state === 'running'
      turn.tool = isRunning ? tool : null
      answer.toolCalls = isRunning ? [...(answer.toolCalls ?? []), tool] : [...answer.toolCalls!.slice(0, -1), tool]
      update({ tool })
    },
    ask(question) {
      sockets.sendToAll({ type: 'agent_question', ...referTo(turn), ...place, question })
    },
    decide(decision) {
      sockets.sendToAll({ type: 'agent_decision', ...referTo(turn), ...place, decision })
    },
    waitInTunnel(tunnel) {
      turn.tunnel = tunnel
      turn.status = tunnel ? 'tunnel_waiting' : 'running'
      const reference = referTo(turn)
      if (!tunnel) sockets.sendToAll({ type: 'code_tunnel_active', ...reference, model: turn.model })
      else
        sockets.sendToAll({
          type: 'code_tunnel_waiting',
          ...reference,
          position: tunnel.position,
          queue_total: tunnel.total,
        })
    },
    retry(attempt, max_retries) {
      sockets.sendToAll({ type: 'recovering', ...referTo(turn), model: turn.model, attempt, max_retries })
    },
    useUpQuota: company.providerAccounts.useUp,
    hasQuota: company.providerAccounts.hasQuota,
  }
}

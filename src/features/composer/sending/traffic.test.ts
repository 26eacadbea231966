import { expect, it } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import { mustWait, quotedTurn, type Traffic } from './traffic'

const quiet: Traffic = { running: undefined, isAnswering: false, hasQueue: false, isAnythingUnderWay: false }
const here = { ...quiet, running: {}, isAnythingUnderWay: true }
const inTunnel = { ...quiet, running: { tunnelState: 'waiting' as const }, isAnythingUnderWay: true }
const elsewhere = { ...quiet, isAnythingUnderWay: true }

it.each([
  ['nothing runs', quiet, [false, false, false]],
  ['its conversation is worked on', here, [true, true, true]],
  ['its conversation waits for the tunnel', inTunnel, [false, true, false]],
  ['another conversation runs', elsewhere, [false, true, false]],
  ['earlier prompts wait', { ...quiet, hasQueue: true }, [true, true, false]],
  ['an answer streams that no registry knows', { ...elsewhere, isAnswering: true }, [true, true, false]],
])('lets a prompt wait as the mode wants when %s', (_when, traffic, [parallel, sequential, alone]) => {
  expect(mustWait(traffic, 'async_parallel')).toBe(parallel)
  expect(mustWait(traffic, 'a mode of the future')).toBe(parallel)
  expect(mustWait(traffic, 'sequential')).toBe(sequential)
  expect(mustWait(traffic, 'sequential', true)).toBe(alone)
})

const cards: ChatMessage[] = [
  { id: 'u1', sender: 'user', text: 'Eski istem' },
  { id: 'u2', sender: 'user', text: 'Testleri çalıştır', db_task_id: '7' },
  { id: 't2', sender: 'tovin', text: '', isStreaming: true, queueId: 'q2' },
  { id: 'u3', sender: 'user', text: 'Bekleyen', isQueued: true },
]
const running = { ...here, running: { prompt: 'Testleri çalıştır ve raporla' } }
const beside: ChatMessage[] = [
  ...cards.slice(0, 3),
  { id: 'u4', sender: 'user', text: 'Yan görev' },
  { id: 't4', sender: 'tovin', text: '', isStreaming: true, parallelConvId: 'side' },
]

it.each([
  ['the streaming answer', { id: 't2' }, running, 'c'],
  ['its queue entry', { id: 'q2' }, running, 'c'],
  ['its prompt', { id: 'u2', origin_conv_id: 'c' }, running, 'c'],
  ['its prompt under the server’s name', { id: 'task_7_user' }, running, 'c'],
  ['its prompt by its first words', { id: 'x', text_prefix: 'Testleri çalıştır' }, running, 'c'],
  ['an earlier prompt', { id: 'u1', text_prefix: 'Eski istem' }, running, null],
  ['a prompt that waits', { id: 'u3' }, running, null],
  ['another conversation', { id: 't2', origin_conv_id: 'd' }, running, null],
  ['a turn that waits for the tunnel', { id: 't2' }, inTunnel, null],
  ['a turn that is over', { id: 't2' }, quiet, null],
  ['the answer beside a sub-task', { id: 't2' }, running, 'c', beside],
  ['a sub-task', { id: 't4' }, running, 'side', beside],
  ['the prompt of a sub-task that goes on alone', { id: 'u4' }, quiet, 'side', beside],
])('knows which running turn a reply quotes: %s', (_what, reply, traffic, turn, shown = cards) => {
  expect(quotedTurn(reply, 'c', traffic, shown)).toBe(turn)
})

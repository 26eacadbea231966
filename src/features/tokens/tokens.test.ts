import { expect, it } from 'vitest'
import { ref } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import { createLinks } from '../turns/cards/links'
import { createTovinTokensModule } from './tokens'

const at = (second: number) => new Date(Date.UTC(2026, 0, 1) + second * 1000).toISOString()
const prompt = (id: string, more: Partial<ChatMessage> = {}): ChatMessage => ({ id, sender: 'user', text: id, ...more })
const answer = (id: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id,
  sender: 'tovin',
  text: id,
  ...more,
})

function page(messages: ChatMessage[], { isGenerating = false, entry = {}, isWaiting = false, queue = [{}] } = {}) {
  const workspace = {
    conversations: { messages: ref(messages), activeConversationId: ref('c1') },
    queue: { isMessageQueued: (message: ChatMessage) => Boolean(message.isQueued), messageQueue: ref(queue) },
    running: {
      runningConversations: ref({ c1: entry }),
      isActiveConvWaitingInTunnel: ref(isWaiting),
      activeTunnelQueuePosition: ref(2),
    },
    turns: { isGenerating: ref(isGenerating), chatElapsedSec: ref(65) },
  }
  const neighbours = workspace as unknown as Workspace
  const links = createLinks(neighbours)
  Object.assign(workspace.turns, links)
  const tokens = createTovinTokensModule(neighbours)
  const shown = workspace.conversations.messages.value
  const of = (id: string) => shown.find((message) => message.id === id)!
  const active = () => shown.filter(links.isPromptActiveStreaming).map(({ id }) => id)
  const texts = (id: string) =>
    [tokens.topBadges(of(id)), tokens.bottomBadges(of(id))].map((all) =>
      all.map((badge) => [badge.text, ...badge.details].join(' ')),
    )
  return { tokens, of, active, texts }
}

it('shows on a prompt what stands on its answer, past prompts that wait', () => {
  const { texts, tokens, of } = page([
    prompt('a', { created_at: at(0), tokens: { input: 0, total: 0 } }),
    prompt('q', { isQueued: true, tokens: { total: 5 } }),
    answer('b', { created_at: at(90), tokens: { input: 1500, output: 200, total: 1700 }, model: 'opus' }),
    prompt('c'),
  ])
  expect(texts('a')).toEqual([['1dk 30sn'], ['G: 1.5k · Ç: 200 · Top: 1.7k', '1dk 30sn']])
  expect(texts('b')[1]).toEqual(['1dk 30sn', 'G: 1.5k · Ç: 200 · Top: 1.7k'])
  expect([texts('q'), texts('c')]).toEqual([
    [[], []],
    [[], []],
  ])

  tokens.openTokenDetails(of('c'))
  expect(tokens.showTokenDetailModal.value).toBe(false)
  tokens.openTokenDetails(of('a'))
  expect(tokens.selectedTokenDetail.value).toMatchObject({ promptSnippet: 'a', model: 'opus', duration: null })
})

it('believes no duration of more than three days', () => {
  const { tokens, of } = page([prompt('a', { duration: 300_000 }), answer('b', { duration: 7 })])
  expect([tokens.getPromptCompletedDuration(of('a')), tokens.getTovinMessageDuration(of('b'))]).toEqual([7, 7])
})

it('finds the one prompt that is being answered', () => {
  const streaming = answer('b', { isStreaming: true })
  const waiting = prompt('q', { isQueued: true })
  const generating = { isGenerating: true }
  expect(page([prompt('a'), streaming, waiting], generating).active()).toEqual(['a'])
  const beside = [prompt('s'), answer('t', { isStreaming: true, parallelConvId: 'side' })]
  expect(page([prompt('a'), streaming, ...beside], generating).active()).toEqual(['a'])
  expect(page(beside, generating).active()).toEqual(['s'])
  expect(page([prompt('a'), streaming]).active()).toEqual([])
  expect(page([prompt('a'), prompt('c')], { ...generating, entry: { firstPromptId: 'a' } }).active()).toEqual(['a'])
  expect(page([prompt('a'), prompt('c')], { ...generating, entry: { prompt: ' A ' } }).active()).toEqual(['a'])
  expect(page([prompt('a'), prompt('c')], generating).active()).toEqual([])
  expect(page([prompt('a'), prompt('c')], { ...generating, queue: [] }).active()).toEqual(['c'])
  expect(page([prompt('a'), answer('b')], { ...generating, queue: [] }).active()).toEqual([])
})

it('shows a live clock, and the place in line while the turn waits', () => {
  const messages = [prompt('a'), answer('b', { isStreaming: true, tokens: { total: 5 } })]
  const { texts, tokens, of } = page(messages, { isGenerating: true })
  expect(texts('a')).toEqual([['İşleniyor 1dk 5sn'], ['Top: 5', '1dk 5sn']])
  expect(texts('b')[1]).toEqual(['1dk 5sn'])
  expect(tokens.liveClock(of('b'))).toBe('1dk 5sn')
  expect(tokens.liveClock(answer('earlier'))).toBe('')
  expect(page(messages, { isGenerating: true, isWaiting: true }).texts('a')[0]).toEqual([
    'Kuyrukta Sıra Bekliyor Sıra #2 1dk 5sn',
  ])
})

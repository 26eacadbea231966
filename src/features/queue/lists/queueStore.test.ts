import { expect, it } from 'vitest'
import { computed, ref } from 'vue'
import { createServer } from '@/platform/server'
import type { QueueItem } from '@/wire/prompts'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { TovinApiClient } from '../handingOver/apiClient'
import { TovinQueueManager } from './queueManager'
import { createQueueStore } from './queueStore'

const { isItemRunning, getItemPosition, normalizePromptMatch } = TovinQueueManager
const item = (id: string, text = id): QueueItem => ({ id, text })
const long = 'raporu hazırla ve bana ver'

it.each<[string, QueueItem | null, object | null, boolean]>([
  ['by its id', item('a'), { queueItemId: 'a' }, true],
  ['by its words', item('a', 'Devam  et'), { id: 'x', prompt: 'devam et' }, true],
  ['by a long part of them', item('a', `${long}, sonra dur`), { prompt: long }, true],
  ['not by a short one', item('a', long), { prompt: 'raporu hazırla' }, false],
  ['not without words', item('a', ''), { prompt: '' }, false],
  ['not without a task', item('a'), null, false],
])('knows the running prompt %s', (_how, entry, task, isRunning) => expect(isItemRunning(entry, task)).toBe(isRunning))

it('reads prompts behind an agentic directive', () => {
  const marked = '<!-- TOVIN_AUTONOMOUS_SLASH_COMMAND_START -->a<!-- TOVIN_AUTONOMOUS_SLASH_COMMAND_END --> Soru'
  expect(normalizePromptMatch(marked)).toBe('soru')
})

it('keeps a list of waiting prompts', () => {
  const store = createQueueStore({ ref, computed })
  store.syncFromServer([item('a'), null, item('b'), item('c', long)], { queue_item_id: 'a' })
  store.syncFromServer('kırık' as never)
  expect([store.count.value, store.getPosition('c'), store.getPosition('x'), getItemPosition(null, 'a')]).toEqual([
    2, 2, 1, 1,
  ])
  store.setEditing(store.items.value[0]!)
  expect(store.editingItem.value).toEqual(item('b'))
  store.clearEditing()
  store.purgeActivePrompt('raporu')
  store.purgeActivePrompt(null, 'b')
  expect([store.hasItems.value, store.editingItem.value]).toEqual([false, null])
})

it('throws where the server refuses', async () => {
  const net = fakeNetwork({
    'POST /api/chat/send': { conversation_id: 'c' },
    'GET /api/conversations/a%2Fb/state': { status: 404 },
  })
  const server = createServer(net.network, () => ({ id: '', token: '' }))
  const client = TovinApiClient(() => 'dev_1', null, server)
  expect(client.getHeaders({ a: 'b' })).toEqual({ 'x-device-id': 'dev_1', 'x-device-token': '', a: 'b' })
  await expect(client.sendPrompt({})).resolves.toEqual({ conversation_id: 'c' })
  await expect(client.getConversationState('a/b')).rejects.toThrow('Durum alınamadı: 404')
})

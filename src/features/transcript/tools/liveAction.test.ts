// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { ref } from 'vue'
import { getToolFriendlyName, getToolIcon } from '@/text/turns/toolNames'
import type { ChatMessage } from '@/wire/conversations'
import type { ToolCall } from '@/wire/tasks'
import { createLiveAction } from './liveAction'

const card = (more: Partial<ChatMessage> = {}): ChatMessage => ({
  id: 'a',
  sender: 'tovin',
  text: '',
  isStreaming: true,
  ...more,
})

function live(tool: ToolCall | null, status = '', message = card()) {
  const { getLiveActionHeader, getLiveActionBadge, getLiveActionDetail } = createLiveAction({
    turns: { chatActiveTool: ref(tool), chatStatusText: ref(status) },
  } as never)
  return [getLiveActionHeader(message), getLiveActionBadge(message), getLiveActionDetail(message)]
}

it.each([
  [null, '', ['İşlem Yürütülüyor', '', 'Tovin istemi modelliyor ve yanıt üretiyor...']],
  [null, 'Yanıt aktarılıyor...', ['İşlem Yürütülüyor', 'Yanıt aktarılıyor...', 'Yanıt aktarılıyor...']],
  [null, 'Düşünce süreci analiz ediliyor...', ['İşlem Yürütülüyor', '', 'Düşünce süreci analiz ediliyor...']],
  [
    { name: 'srv:read_file', args: { Path: '/a/B.md' }, summary: 'b.md' },
    '',
    ['Dosya Okuma / İnceleme', '', '/a/B.md'],
  ],
  [{ name: 'x', action: ' Bakıyor ', summary: '' }, '', ['x', '', 'Bakıyor']],
  [{ name: 'x', args: 'ls', action: 'Bakıyor' }, '', ['x', 'Bakıyor', 'ls']],
  [{ name: 'x' }, '', ['x', '', 'Arka plan işlemi yürütülüyor...']],
] as [ToolCall | null, string, string[]][])('says of %j and %j', (tool, status, said) =>
  expect(live(tool, status)).toEqual(said),
)

it('says that the agent thinks until it writes', () => {
  expect(live(null, '', card({ thought: 'x' }))[0]).toBe('Düşünce Süreci')
  expect(live(null, '', card({ thought: 'x', text: 'y' }))[0]).toBe('İşlem Yürütülüyor')
})

it('names tools, also those it does not know', () => {
  const names = ['run_command', 'a:b:schedule', 'toString', '', undefined]
  expect(names.map((name) => `${getToolIcon(name)} ${getToolFriendlyName(name)}`)).toEqual([
    '🖥️ Komut Çalıştırma',
    '⏱️ Zamanlanmış Görev / Timer',
    '⚡ toString',
    '⚡ Sistem İşlemi',
    '⚡ Sistem İşlemi',
  ])
})

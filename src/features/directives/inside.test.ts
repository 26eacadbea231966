import { expect, it } from 'vitest'
import { ref } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import { getDirectiveBadgeClass } from './badgeClass'
import { createDirectives } from './inside'
import { renderDirectiveContent } from './renderedContent'

const rag = { kind: 'rag', content: 'kaynak' }
const long = 'rapor taslağını hazırla'

function page() {
  const messages = ref<ChatMessage[]>([
    { id: 'a', sender: 'user', text: 'Devam et', queueId: 'q1' },
    { id: 'b', sender: 'user', text: `${long} ve gönder` },
    { id: 'c', sender: 'user', text: 'son' },
    { id: 'd', sender: 'tovin', text: 'yanıt' },
  ])
  const conversations = { activeConversationId: ref('c1'), messages }
  const directives = createDirectives({ conversations } as unknown as Workspace)
  const holder = () => messages.value.find((message) => message.prompt_directives)?.id
  return { directives, messages, holder }
}

it.each([
  ['its id', 'c1', 'son', 'q1', 'a'],
  ['its words', null, ' DEVAM ET', 'bilinmeyen', 'a'],
  ['a part of them, when long enough', 'c1', long, null, 'b'],
  ['else the newest', 'c1', 'rapor taslağını', null, 'c'],
  ['never in another conversation', 'c2', 'son', null, undefined],
])('finds the prompt by %s', (_how, conversation, words, id, found) => {
  const { directives, holder } = page()
  directives.attachPromptDirectivesToUserMsg(conversation, [rag], words, id)
  expect(holder()).toBe(found)
})

it('adds only what is new', () => {
  const { directives, messages } = page()
  const attach = (list: object[]) => directives.attachPromptDirectivesToUserMsg('c1', list as never, null, 'a')
  attach([rag, rag, { kind: 'rag' }])
  attach([rag, { kind: 'doc', content: 'kaynak' }])
  attach([])
  expect(messages.value[0]!.prompt_directives).toEqual([rag, { kind: 'doc', content: 'kaynak' }])
})

it('opens and closes a panel by message, and shows text that cannot be rendered as it is', () => {
  const { directives, messages } = page()
  const [message] = messages.value
  const render = (text: string) => {
    if (text.includes('<b>')) throw new Error('kırık')
    return `<table>${text}</table>`
  }
  directives.togglePromptDirectives(message!)
  expect(directives.isPromptDirectivesExpanded(message!)).toBe(true)
  expect(renderDirectiveContent('a', render)).toBe('<div class="directive-table-wrap"><table>a</table></div>')
  expect(renderDirectiveContent('<b>\na', render)).toBe('&lt;b&gt;<br>a')
  expect(getDirectiveBadgeClass('RAG')).toBe(getDirectiveBadgeClass('rag'))
  expect(getDirectiveBadgeClass('yeni')).toBe(getDirectiveBadgeClass('context'))
})

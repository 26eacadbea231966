import { describe, expect, it } from 'vitest'
import { endTools } from '@/text/turns/toolCalls'
import type { ChatMessage } from '@/wire/conversations'
import type { ToolCall } from '@/wire/tasks'
import { addThought, replaceThoughts } from '../text/thoughts'
import { asksOwner, questionOf, addToolCall, updateToolCall } from './toolCalls'

const card = (more: Partial<ChatMessage> = {}): ChatMessage => ({ id: '1', sender: 'tovin', text: '', ...more })
const states = ({ toolCalls = [] }: ChatMessage) => toolCalls.map(({ name, state }) => `${name} ${state}`)

describe('the tools of an answer', () => {
  it('take the place of the running call of their name', () => {
    const answer = card()
    updateToolCall(answer, { name: 'read', state: 'ACTIVE' })
    updateToolCall(answer, { name: 'run', state: 'running' })
    updateToolCall(answer, { name: 'read', state: 'DONE' })
    updateToolCall(answer, { name: 'read', state: 'DONE' })
    expect(states(answer)).toEqual(['read DONE', 'run running', 'read DONE'])
    endTools(answer, 'DONE')
    expect(states(answer)).toEqual(['read DONE', 'run DONE', 'read DONE'])
    updateToolCall(answer, { name: 'run', state: 'DONE', output: 'tamam' })
    expect(answer.toolCalls?.map(({ output }) => output)).toEqual([undefined, 'tamam', undefined])
  })

  it('are listed once, however often they are announced', () => {
    const answer = card()
    const calls: ToolCall[] = [
      { id: 7, name: 'read' },
      { id: '7', name: 'other' },
      { name: 'read', parameters: { Path: '/a' } },
      { name: 'read', args: { Path: '/a' } },
      { name: 'read', args: { Path: '/b' } },
    ]
    for (const call of calls) addToolCall(answer, call)
    expect(answer.toolCalls).toEqual([calls[0], calls[2], calls[4]])
  })

  it.each<[ToolCall, boolean, string]>([
    [
      { name: 'ask_question', parameters: { questions: [{ question: 'A?' }, 'B?', { header: 'Konu' }] } },
      true,
      'A? | B?',
    ],
    [{ name: 'agent:Ask_Question', args: { question: 'C?' } }, true, 'C?'],
    [{ name: 'ask_question', parameters: { questions: [], Prompt: 'D?' } }, true, 'D?'],
    [{ name: 'task_question' }, false, ''],
  ])('%j asks the owner: %s', (tool, asks, question) => {
    expect(asksOwner(tool)).toBe(asks)
    expect(questionOf(tool)).toBe(question)
  })
})

describe('the thoughts of an answer', () => {
  it('stand in the order of their steps', () => {
    const answer = card()
    for (const [step, thought] of [
      [2, 'b'],
      [10, 'c'],
      [1, 'a'],
      [2, 'b'],
    ] as const)
      addThought(answer, thought, step)
    expect(answer.thought).toBe('a\n\n---\n\nbb\n\n---\n\nc')
    addThought(answer, 'B', 2, true)
    expect(answer.thought).toBe('a\n\n---\n\nB\n\n---\n\nc')
  })

  it('keep what came without steps in front', () => {
    const loaded = card({ thought: 'önce' })
    addThought(loaded, 'sonra', 3)
    expect(loaded.thought).toBe('önce\n\n---\n\nsonra')
    replaceThoughts(loaded, 'hepsi')
    addThought(loaded, 'yeni', 4)
    expect(loaded.thought).toBe('hepsi\n\n---\n\nyeni')
  })
})

import { computed, watch } from 'vue'
import { calendarDay } from '@/text/clock'
import { getAgent, tasksOf, type FactoryLine } from '@/text/factory/line'
import { isAnswer, isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { DmsDocument, FactoryTask } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import { type ChatStep, followChat } from './followChat'
import type { ReadPrompt } from './promptReading'

const brokenOff = /(?:durduruldu\)\*|❌ \*\*Hata:\*\*.*)\s*$/

/** Keeps the line's tasks where the open conversation has brought them. */
export function createChatSync(
  { conversations }: Pick<Workspace, 'conversations'>,
  line: FactoryLine,
  readPrompt: ReadPrompt,
) {
  const tasks = line.departments.flatMap(tasksOf)
  /** How many prompts stood in the chat when the owner last changed a task by hand. */
  const inHand = new Map<string, number>()

  function stepOf(message: ChatMessage): ChatStep {
    if (isPrompt(message)) return { prompt: readPrompt(message.text ?? '') }
    // The text of an answer that is still being written is not looked at, so that it may grow undisturbed.
    if (message.isStreaming) return { answer: 'streaming' }
    const text = message.text ?? ''
    const isBroken = message.canResume || message.can_resume || !text.trim() || brokenOff.test(text)
    return isBroken ? { answer: 'broken' } : { answer: 'finished', text }
  }

  /** Where one answer follows another, it goes on with what broke off there: the last one counts. */
  const steps = computed(() =>
    conversations.messages.value.filter((card, at, all) => isPrompt(card) || !isAnswer(all[at + 1])).map(stepOf),
  )
  const promptCount = () => steps.value.filter((step) => 'prompt' in step).length

  function documentOf(task: FactoryTask, content: string): DmsDocument {
    return {
      name: task.expectedFile!,
      version: 'v1.0',
      author: getAgent(line, task.assignedAgentId).name,
      date: calendarDay(),
      summary: `${task.code} canlı sohbet çıktısı`,
      content,
    }
  }

  function syncChatWithPipelineTasks() {
    if (!steps.value.length) return
    const count = promptCount()
    for (const task of tasks) {
      const since = Math.min(inHand.get(task.code) ?? 0, count)
      if (inHand.has(task.code)) inHand.set(task.code, since)
      followChat(task, steps.value, since, (text) => documentOf(task, text))
    }
  }

  watch(steps, syncChatWithPipelineTasks, { immediate: true })

  return { takeInHand: ({ code }: FactoryTask) => void inHand.set(code, promptCount()) }
}

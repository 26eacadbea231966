import '@/ui/theme.css'
import { createApp, nextTick } from 'vue'
import { createWorkspace } from '@/main/createWorkspace'
import ChatScreen from '@/main/frame/ChatScreen.vue'
import type { ChatMessage } from '@/wire/conversations'
import { provideWorkspace } from '@/workspace'
import { fakeNetwork } from '../../tests/support/fakeNetwork'

const workspace = createWorkspace(fakeNetwork().network)
const app = createApp(ChatScreen)
provideWorkspace(app, workspace)
app.mount('#app')

const shown = async () => {
  await nextTick()
  return document.querySelector('section[aria-label="Mesajlar"]')!.scrollHeight
}

/** A transcript of questions and answers, with their tools and thoughts unfolded if wanted. */
function transcript(count: number, answer: string, isOpen = false): ChatMessage[] {
  return Array.from({ length: count }, (_, index): ChatMessage => {
    const created_at = new Date(1.76e12 + index * 60_000).toISOString()
    if (index % 2 === 0) return { id: `p${index}`, sender: 'user', text: `${index}. soru: sırada ne var?`, created_at }
    const toolCalls = [{ name: 'run_command', state: 'DONE', parameters: { CommandLine: 'npm test' }, output: answer }]
    const open = { toolCalls, thought: answer, showTools: true, showThought: true }
    return { id: `step_${index}`, sender: 'tovin', text: `${index}. ${answer}`, created_at, ...(isOpen && open) }
  })
}

const bench = {
  async showOpenCards(count: number, answer: string) {
    workspace.conversations.arrangeCards(transcript(count, answer, true))
    workspace.transcript.showAllMessages()
    const height = await shown()
    workspace.reading.chatContainer.value!.scrollTop = height
    return height
  },
  /** The time that each piece of a streamed answer takes until it is laid out. */
  async stream(text: string, pieceLength: number): Promise<number[]> {
    await workspace.transcript.prepareMarkdown()
    const live: ChatMessage = { id: 'live', sender: 'tovin', text: '', isStreaming: true }
    workspace.conversations.arrangeCards([...transcript(20, text.slice(0, 400)), live])
    await shown()
    return bench.more(text, pieceLength)
  },
  async more(text: string, pieceLength: number): Promise<number[]> {
    const card = workspace.conversations.messages.value.at(-1)!
    const times: number[] = []
    for (let at = 0; at < text.length; at += pieceLength) {
      const began = performance.now()
      card.text += text.slice(at, at + pieceLength)
      await shown()
      times.push(performance.now() - began)
      if (times.length % 50 === 0) await new Promise((resolve) => setTimeout(resolve))
    }
    return times
  },
  /** Writes on where the last card ends, or in a plain text as long: one piece for each picture that is drawn. */
  async writeOn(text: string, pieceLength: number, isPlain: boolean): Promise<void> {
    const card = workspace.conversations.messages.value.at(-1)!
    const chat = workspace.reading.chatContainer.value!
    const plain = document.createElement('div')
    // In a paragraph of its own: the browser would wrap all lines before it anew.
    const words = document.createElement('p').appendChild(document.createTextNode(''))
    if (isPlain) {
      plain.style.cssText = 'height: 100dvh; margin: 0; overflow: auto; white-space: pre-wrap'
      plain.append(card.text, words.parentElement!)
      document.getElementById('app')!.hidden = true
      document.body.append(plain)
    }
    for (let at = 0; at < text.length; at += pieceLength) {
      const piece = text.slice(at, at + pieceLength)
      if (isPlain) words.appendData(piece)
      else card.text += piece
      await nextTick()
      ;(isPlain ? plain : chat).scrollTop = 1e9
      await new Promise(requestAnimationFrame)
    }
    plain.remove()
    document.getElementById('app')!.hidden = false
  },
  /** The time that it takes to show that the answer is complete. */
  async end(): Promise<number> {
    const began = performance.now()
    workspace.conversations.messages.value.at(-1)!.isStreaming = false
    await shown()
    return performance.now() - began
  },
}

declare global {
  interface Window {
    bench: typeof bench
  }
}
window.bench = bench

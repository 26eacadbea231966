import { computed, shallowRef } from 'vue'
import { plainTextHtml } from '@/text/html'
import type { Workspace } from '@/workspace'
import type { ProseClicks } from '../clicks/proseClicks'
import type { Highlight } from './codeBlocks'
import type { Markdown } from './createMarkdown'
import type { createGrowingText, GrowingText } from './growingText'

const MOST_KEPT = 500
const LONGEST_WAIT_MS = 3000
const ASKED_AGAIN_AFTER_MS = 4000

interface Engine extends ProseClicks {
  md: Markdown
  createGrowingText: typeof createGrowingText
}

/**
 * The Markdown engine, which is fetched when the first answer is to be shown, and its highlighter, which comes with the
 * first block of code. Whoever renders in a template renders anew when one of them arrives.
 */
export function createRendering(
  workspace: Pick<Workspace, 'access' | 'documents' | 'lightbox' | 'shares' | 'toast' | 'voice'>,
) {
  const engine = shallowRef<Engine | null>(null)
  const highlight = shallowRef<Highlight | null>(null)
  const markdownCache = new Map<string, string>()
  let engineOnItsWay: Promise<void> | null = null
  let nextTry: ReturnType<typeof setTimeout> | undefined
  let isHighlighterAsked = false

  function fetchEngine(): Promise<void> {
    engineOnItsWay ??= import('./engine').then(
      ({ createMarkdown, createProseClicks, ...growing }) => {
        engine.value = { md: createMarkdown(currentHighlight), ...growing, ...createProseClicks(workspace) }
      },
      (error) => {
        console.warn('[TovinChatEngine] The renderer was not found, plain text is shown:', error)
        engineOnItsWay = null
        // What stands there as plain text is not rendered anew by itself when the network is back.
        clearTimeout(nextTry)
        nextTry = setTimeout(fetchEngine, ASKED_AGAIN_AFTER_MS)
      },
    )
    return engineOnItsWay
  }

  /** Code is shown without colours until the highlighter is there. */
  function currentHighlight(): Highlight | null {
    if (!isHighlighterAsked) void fetchHighlighter()
    return highlight.value
  }

  async function fetchHighlighter() {
    isHighlighterAsked = true
    try {
      const fetched = await import('./highlighter')
      markdownCache.clear()
      highlight.value = fetched.highlight
    } catch (error) {
      isHighlighterAsked = false
      console.warn('[TovinChatEngine] Code stays without colours:', error)
    }
  }

  function renderMarkdown(text: string | null | undefined): string {
    if (!text) return ''
    if (!engine.value) {
      void fetchEngine()
      return plainTextHtml(text)
    }
    void highlight.value
    let html = markdownCache.get(text)
    if (html === undefined) {
      html = engine.value.md.render(text)
      if (markdownCache.size > MOST_KEPT) markdownCache.delete(markdownCache.keys().next().value!)
      markdownCache.set(text, html)
    }
    return html
  }

  /** Changes when a part arrives: what was rendered without it is then due again. */
  const startGrowingText = computed((): (() => GrowingText) | null => {
    void highlight.value
    const parts = engine.value
    return parts && (() => parts.createGrowingText(parts.md))
  })

  return {
    renderMarkdown,
    /** Plain text has nothing to press. */
    handleProseClick: (event: MouseEvent) => engine.value?.handleProseClick(event),
    startGrowingText,
    prepareMarkdown: () =>
      Promise.race([fetchEngine(), new Promise<void>((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))]),
  }
}

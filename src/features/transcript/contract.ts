import type { Ref } from 'vue'

/** How the open conversation is shown. */
export interface Transcript {
  /** How many of the newest cards are drawn. */
  visibleMessageLimit: Ref<number>
  /** Safe HTML for the Markdown of answers, directives and documents. */
  renderMarkdown(text: string): string
  /** With the next render, shows the end of every open panel with thoughts or output of tools. */
  scrollThoughtContainers(): void
}

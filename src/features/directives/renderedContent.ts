import { plainTextHtml } from '@/text/html'
import { formatDirectiveMarkdown } from '@/text/prompts/directiveMarkdown'

/** Safe HTML, as long as the Markdown is rendered to it. */
export function renderDirectiveContent(content: string, renderMarkdown: (text: string) => string): string {
  const markdown = formatDirectiveMarkdown(content)
  if (!markdown) return ''
  try {
    return renderMarkdown(markdown)
      .replaceAll('<table', '<div class="directive-table-wrap"><table')
      .replaceAll('</table>', '</table></div>')
  } catch {
    return plainTextHtml(markdown)
  }
}

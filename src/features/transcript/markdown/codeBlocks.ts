import { escapeHtml } from '@/text/html'

export type Highlight = (code: string, language: string) => string
/** Answers null while the highlighter is on its way; asking for it fetches it. */
export type FindHighlight = () => Highlight | null

const plainLanguages = new Set(['', 'text', 'plaintext', 'ascii', 'txt'])
/** Blocks of these kinds are messages, which can be sent from where they stand. */
const channels = new Set(['whatsapp', 'viber'])

const isColoured = (language: string) => !plainLanguages.has(language) && !channels.has(language)

/** A block of code with its toolbar. What the buttons do, the answer's click handler knows. */
export function renderCustomCodeBlock(code: string, info: string, findHighlight: FindHighlight): string {
  const language = info.trim().split(/\s+/)[0]!.toLowerCase()
  const name = escapeHtml(language)
  const label = language ? escapeHtml(language.toUpperCase()) : 'METİN / AKIŞ'
  const className = `hljs${language && ` language-${name}`}`
  const buttons = [
    '<button type="button" data-pre-action="toggle-wrap">↩ Alta Kaydır</button>',
    '<button type="button" data-pre-action="copy">📋 Kopyala</button>',
    channels.has(language) ? holdButton(language) : '',
  ].join('')
  return (
    `<div class="tovin-pre-wrapper"><div class="tovin-pre-toolbar"><span class="tovin-pre-label">${label}</span>` +
    `<span class="tovin-pre-buttons">${buttons}</span></div>` +
    `<pre tabindex="0"><code class="${className}">${coloured(code, language, findHighlight)}</code></pre></div>\n`
  )
}

function coloured(code: string, language: string, findHighlight: FindHighlight): string {
  try {
    return (isColoured(language) && findHighlight()?.(code, language)) || escapeHtml(code)
  } catch {
    return escapeHtml(code)
  }
}

const holdButton = (channel: string) =>
  `<button type="button" data-pre-action="send-hold" data-send-channel="${channel}">` +
  `<span class="hold-progress-fill"></span><span class="btn-label">${channel === 'viber' ? 'Basılı Tut &amp; Viber Gönder' : 'Basılı Tut &amp; Gönder'}</span></button>`

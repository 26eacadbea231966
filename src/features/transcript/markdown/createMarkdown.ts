import MarkdownIt from 'markdown-it'
import { renderCustomCodeBlock, type FindHighlight } from './codeBlocks'
import { imageSource, normalizeChatLinkMeta, packageName, resolveClickableUrlFromInlineText } from './links'

export type Markdown = InstanceType<typeof MarkdownIt>

/** Names of files whose ending is also a country's: nobody means the web site. */
const fileName = /^[^/]+\.(?:cc|md|pl|ps|py|rs|sh|so)$/i

/**
 * The Markdown of answers, which are foreign text: no HTML of theirs passes, and every value goes through the renderer's
 * own escaping of attributes.
 */
export function createMarkdown(findHighlight: FindHighlight): Markdown {
  const md = new MarkdownIt({ html: false, linkify: true })
  const { rules } = md.renderer

  const isUsual = md.validateLink
  md.validateLink = (address) => /^file:\/\//i.test(address.trim()) || isUsual(address)

  const findLinks = md.linkify.match.bind(md.linkify)
  md.linkify.match = (text) =>
    findLinks(text)?.filter(({ schema, text: name }) => schema || !fileName.test(name)) ?? null

  rules.fence = (tokens, index) => renderCustomCodeBlock(tokens[index]!.content, tokens[index]!.info, findHighlight)
  rules.code_block = (tokens, index) => renderCustomCodeBlock(tokens[index]!.content, '', findHighlight)

  rules.table_open = () => '<div class="table-responsive-container" tabindex="0"><table class="tovin-table">\n'
  rules.table_close = () => '</table></div>\n'

  let isInsideLink = false
  rules.link_open = (tokens, index, options, _env, self) => {
    const link = tokens[index]!
    const { class: names, ...attributes } = linkAttributes(String(link.attrGet('href') ?? ''))
    for (const [name, value] of Object.entries(attributes)) link.attrSet(name, value)
    link.attrJoin('class', names!)
    isInsideLink = true
    return self.renderToken(tokens, index, options)
  }
  rules.link_close = (tokens, index, options, _env, self) => {
    isInsideLink = false
    return self.renderToken(tokens, index, options)
  }

  const renderImage = rules.image!
  rules.image = (tokens, index, options, env, self) => {
    const image = tokens[index]!
    const source = image.attrGet('src')
    if (source) image.attrSet('src', imageSource(String(source)))
    image.attrJoin('class', 'tovin-chat-markdown-img')
    image.attrSet('loading', 'lazy')
    image.attrSet('decoding', 'async')
    if (!isInsideLink) {
      image.attrSet('role', 'button')
      image.attrSet('tabindex', '0')
      if (!image.content) image.attrSet('aria-label', 'Görsel')
    }
    return renderImage(tokens, index, options, env, self)
  }

  rules.code_inline = (tokens, index) => {
    const { content } = tokens[index]!
    const code = `<code>${md.utils.escapeHtml(content)}</code>`
    const address = isInsideLink ? null : resolveClickableUrlFromInlineText(content)
    if (!address) return code
    const attributes = Object.entries(linkAttributes(address, 'tovin-code-link'))
    return `<a ${attributes.map(([name, value]) => `${name}="${md.utils.escapeHtml(value)}"`).join(' ')}>${code}</a>`
  }
  return md
}

/** What a link's element carries. Its values are still to be escaped. */
function linkAttributes(address: string, ownClass = ''): Record<string, string> {
  const meta = normalizeChatLinkMeta(address)
  const { href, rawHref, linkType } = meta
  const classes = { url: '', file: '', apk: 'tovin-apk-link', action: 'tovin-capsule-btn' }
  const leavesPage = linkType === 'url' || linkType === 'apk'
  return {
    href,
    'data-raw-href': rawHref,
    'data-tovin-link': linkType,
    class: ['tovin-chat-link', ownClass, classes[linkType]].filter(Boolean).join(' '),
    ...(leavesPage && { target: '_blank', rel: 'noopener noreferrer' }),
    ...(linkType === 'apk' && { download: packageName(meta) }),
  }
}

import type { PageContent } from './contract'

const TEXT_LENGTH = 10_000
const IMAGES = 20
const LINKS = 30

/** What a reader would take from a page. Nothing in it runs. */
export function readPage(html: string): PageContent {
  const content: PageContent = { title: '', description: '', text: '', images: [], links: [] }
  if (!html) return content
  try {
    const page = new DOMParser().parseFromString(html, 'text/html')
    const all = (selector: string) => [...page.querySelectorAll(selector)]
    const attribute = (element: Element | null, name: string) => element?.getAttribute(name) ?? ''

    content.title = page.querySelector('title')?.textContent?.trim() ?? ''
    const description = page.querySelector('meta[name="description"]')
    content.description = attribute(description ?? page.querySelector('meta[property="og:description"]'), 'content')

    all('script, style, noscript, svg').forEach((element) => element.remove())
    content.text = (page.body.textContent ?? '').replace(/\s+/g, ' ').trim().slice(0, TEXT_LENGTH)

    content.images = all('img[src]')
      .slice(0, IMAGES)
      .map((image) => ({ src: attribute(image, 'src'), alt: attribute(image, 'alt') }))
      .filter(({ src }) => !src.startsWith('data:'))
    content.links = all('a[href]')
      .slice(0, LINKS)
      .map((link) => ({ href: attribute(link, 'href'), text: link.textContent?.trim() ?? '' }))
      .filter(({ text }) => text)
  } catch {
    // What was read so far is better than nothing.
  }
  return content
}

// @vitest-environment happy-dom
import { readFileSync } from 'node:fs'
import { expect, it, vi } from 'vitest'
import { createMarkdown } from './createMarkdown'
import { createGrowingText } from './growingText'
import { highlight } from './highlighter'

/**
 * The highlighter is at hand from the start here, so code is coloured on the first rendering.
 */
const md = createMarkdown(() => highlight)
const page = (text: string) => {
  const root = document.createElement('div')
  root.innerHTML = md.render(text)
  return root
}
/**
 * Gives the attributes of the first link as a plain object, so that an absent attribute is an
 * absent key.
 */
const link = (text: string) => {
  const { attributes } = page(text).querySelector('a')!
  return Object.fromEntries([...attributes].map(({ name, value }) => [name, value]))
}
const server = location.origin

// Each row gives a markdown text and the attributes its first link must have; a row with undefined
// as its whole expectation must yield no link. Local addresses move to the page's own origin with
// path, query and hash kept, but localhost.evil.example merely begins like one and stays as it is.
// The doubled slash after static must shrink to one, since a href of //evil.example/a would lead
// to another host.
it.each([
  ['[a](https://a.example/b)', { href: 'https://a.example/b', 'data-tovin-link': 'url', target: '_blank' }],
  ['[a](http://localhost:3000)', { href: `${server}/`, 'data-raw-href': `${server}/` }],
  ['[a](http://127.0.0.1:81/x?y=1#z)', { href: `${server}/x?y=1#z` }],
  ['[a](http://localhost.evil.example/x)', { href: 'http://localhost.evil.example/x' }],
  ['[a](file:///root/a.md)', { 'data-tovin-link': 'file', target: undefined }],
  ['[a](FILE:///root/tovin-yorun/web/index.html)', { href: '/yorun', 'data-tovin-link': 'url' }],
  [
    '[a](file:///root/gateway/static/site/report.pdf?x=1)',
    { href: '/site/report.pdf?x=1', 'data-raw-href': 'file:///root/gateway/static/site/report.pdf?x=1' },
  ],
  ['[a](file:///gateway/static//evil.example/a)', { href: '/evil.example/a' }],
  ['[a](file:///root/gateway/static/doc/readme.md)', { 'data-tovin-link': 'file' }],
  ['[a](/app/tovin.apk?v=2)', { 'data-tovin-link': 'apk', download: 'tovin.apk', rel: 'noopener noreferrer' }],
  [
    '[a](action://transfer?prompt=x)',
    { 'data-tovin-link': 'action', class: 'tovin-chat-link tovin-capsule-btn', target: undefined },
  ],
  ['bak: https://a.example/b', { href: 'https://a.example/b' }],
  ['`tovin.apk`', { href: '/tovin.apk', class: 'tovin-chat-link tovin-code-link tovin-apk-link' }],
  ['`http://localhost:5173`', { href: `${server}/` }],
  ['`pendro.example/a`', { href: 'https://pendro.example/a' }],
  ['`file:///root/a.md`', { 'data-tovin-link': 'file', target: undefined }],
  ['`/api/x?a="b`', undefined],
  ['`/api/x y`', undefined],
  ['`const a = 1`', undefined],
  ['README.md ve setup.py', undefined],
])('links %s', (text, expected) => {
  // The JSON round trip drops keys whose value is undefined, so "target: undefined" is not
  // compared here but checked below as an attribute that must be absent.
  if (expected) expect(link(text)).toMatchObject(JSON.parse(JSON.stringify(expected)))
  else expect(page(text).querySelector('a')).toBeNull()
  if (expected && 'target' in expected && !expected.target) expect(link(text)).not.toHaveProperty('target')
})

// Pictures under the uploads folder get the short uploads address, other local files go through
// the download route with their path encoded, and a localhost address keeps just path and query.
it.each([
  ['/root/tovin/data/uploads/p1.png', '/api/uploads/p1.png'],
  ['file:///root/x/y.png', '/api/file-download?path=%2Froot%2Fx%2Fy.png&inline=true'],
  ['</root/x/çizim 1.png>', '/api/file-download?path=%2Froot%2Fx%2F%C3%A7izim%201.png&inline=true'],
  ['http://localhost:80/a.png?b', '/a.png?b'],
  ['https://a.example/a.png', 'https://a.example/a.png'],
])('shows the picture %s', (source, expected) => {
  const image = page(`![x](${source})`).querySelector('img')!
  expect(image.getAttribute('src')).toBe(expected)
  expect(image.loading).toBe('lazy')
})

// The first word of the info string, in lower case, makes the class, and in upper case the label;
// "Bash x=1" gives language-bash and BASH. The last row puts markup into that word, which must
// come out as text in both places and create no element.
it.each([
  ['```Bash x=1\nls\n```', 'BASH', 'hljs language-bash'],
  ['```\n<b>\n```', 'METİN / AKIŞ', 'hljs'],
  ['    ls', 'METİN / AKIŞ', 'hljs'],
  ['```txt\nconst a = 1\n```', 'TXT', 'hljs language-txt'],
  ['```foo\nconst a = 1\n```', 'FOO', 'hljs language-foo'],
  ['```"><img>\nx\n```', '"><IMG>', 'hljs language-"><img>'],
])('frames the code %j', (text, label, className) => {
  const block = page(text).querySelector('.tovin-pre-wrapper')!
  expect(block.querySelector('.tovin-pre-label')!.textContent).toBe(label)
  expect(block.querySelector('pre > code')!.className).toBe(className)
  // An ordinary language gets these two buttons and no button for sending.
  expect([...block.querySelectorAll('button')].map((one) => one.dataset.preAction)).toEqual(['toggle-wrap', 'copy'])
  expect(block.querySelector('img, b')).toBeNull()
})

// HTML allows no link inside a link, and a parser would tear such a pair apart, so code within a
// link must stay plain while the same code after it becomes a link.
it('makes one link of a link with code in it, and others of the code behind it', () => {
  const links = [...page('[`tovin.apk`](https://a.example/b) `tovin.apk`').querySelectorAll('a')]
  expect(links.map((one) => one.getAttribute('href'))).toEqual(['https://a.example/b', '/tovin.apk'])
})

// Looking back over all earlier spans at each of the 75,000 would take about 2.8 billion steps,
// and the test would run into its time limit.
it('renders very many short code spans without looking back at each', () => {
  expect(md.render('`a`,'.repeat(75_000))).toHaveLength('<p></p>\n'.length + '<code>a</code>,'.length * 75_000)
})

// "foo" is no known language and is coloured by a guess. The last three never reach the
// highlighter: two are plain kinds and one is a message channel.
it('colours what it knows, and guesses what it does not', () => {
  const isColoured = (language: string) =>
    Boolean(page(`\`\`\`${language}\nconst a = "1"\n\`\`\``).querySelector('.hljs-keyword, .hljs-string'))
  expect(['ts', 'foo', 'txt', 'whatsapp', ''].map(isColoured)).toEqual([true, true, false, false, false])
})

// One row of 200,000 letters and 200,000 empty rows must both be left alone, so neither a limit on
// row length nor one on the number of rows would be enough by itself. No child elements means that
// no colour spans were made.
it.each(['a', '\n'])('leaves code uncoloured that nobody could read: a long row of %j', (letter) => {
  expect(page(`\`\`\`ts\nlet ${letter.repeat(200_000)}`).querySelector('code')!.children).toHaveLength(0)
})

it('colours no more long code for a while when some took long', () => {
  const isColoured = (code: string) => page(`\`\`\`ts\n${code}\n\`\`\``).querySelector('.hljs-keyword') !== null
  const long = 'let a\n'.repeat(1000)
  const now = vi.spyOn(Date, 'now')
  // The first reading of the clock gives 0 and the later ones 1500, so the first colouring seems
  // to have taken 1500 ms. Its result is still used, but the next long code stays plain while a
  // short one is coloured. At 11,500, ten seconds later, long code is coloured again.
  now.mockReturnValueOnce(0).mockReturnValue(1500)
  expect(isColoured(long)).toBe(true)
  expect([isColoured(long), isColoured('let a')]).toEqual([false, true])
  now.mockReturnValue(11_500)
  expect(isColoured(long)).toBe(true)
  // Gives the real clock back to the tests that follow.
  now.mockRestore()
})

it('offers to send only what is marked as a message', () => {
  const channel = (info: string) =>
    page(`\`\`\`${info}\nSelam\n\`\`\``).querySelector<HTMLElement>('[data-pre-action=send-hold]')?.dataset.sendChannel
  expect(['whatsapp', 'viber', 'text'].map(channel)).toEqual(['whatsapp', 'viber', undefined])
})

it('frames tables and keeps their alignment', () => {
  const table = page('|a|b|\n|-|-:|\n|1|2|').querySelector('.table-responsive-container > table.tovin-table')!
  expect(table.querySelectorAll('td')[1]!.style.textAlign).toBe('right')
})

/**
 * The cut at 6000 characters may fall inside a table or a code block, so a text may also end with
 * an open construct.
 */
const answers = ['kod', 'tablo', 'uzun', 'yanit'].map((name) =>
  readFileSync(`server/agent/longAnswers/${name}.md`, 'utf8').slice(0, 6000),
)
/**
 * Texts in which later lines change what earlier ones mean: "===" makes a heading of the line
 * above it, an indented paragraph after a blank line still belongs to its list item, and a link
 * definition turns the earlier "[a][b]" into a link. One has Windows line ends throughout.
 */
const tricky = [
  'bir\n***kalın*** iki\n- a\n- b\n\n  devam\n\n1. x\n2. y\n\nson',
  'para\n#etiket\n# Başlık\nmetin\n===\n\n> alıntı\ntembel\n\n---\n\n    kod\n\n    kod 2\n\nson',
  'önce [a][b] ve\n\nbaşka paragraf\n\n[b]: https://a.example/ "c"\n\nson [b]',
  'satır\r\n\r\n| a | b |\r\n|---|---|\r\n| 1 | 2 |\r\n\r\n```ts\r\nconst a = 1\r\n\r\nlet b\r\n```\r\nson',
  '- a\n\n  ```js\n  x\n  ```\n- b\n***\n<script>alert(1)</script>\n\n\n\nson\n',
]
// The steps of 1, 7 and 23 characters cut the text at different places, also in the middle of a
// marker. Beyond 2000 characters they are nine times as long, so that step 1 adds 9 at a time and
// the test stays short.
it.each([...answers, ...tricky])('renders a growing text as it renders the whole: %#', (text) => {
  for (const step of [1, 7, 23]) {
    const grow = createGrowingText(md)
    let finished = ''
    let open = ''
    for (
      let end = Math.min(step, text.length);
      ;
      end = Math.min(end + (text.length > 2000 ? step * 9 : step), text.length)
    ) {
      const growth = grow(text.slice(0, end))
      // What is finished is added to what came before, unless isNew says that the earlier part no
      // longer holds; the open part is replaced each time.
      finished = (growth.isNew ? '' : finished) + growth.finished
      open = growth.open
      if (end === text.length) break
    }
    expect(finished + open).toBe(md.render(text))
  }
})

// The colouring function doubles as a counter of how often the code block is rendered. When the
// text ends, that block lies three paragraphs back, so a longer last paragraph must not cause
// another call.
it('renders finished blocks of a growing text only once', () => {
  const colour = vi.fn(() => '')
  const grow = createGrowingText(createMarkdown(() => colour))
  const text = '```ts\na\n```\n\nbir\n\niki\n\nüç'
  for (let end = 1; end <= text.length; end++) grow(text.slice(0, end))
  const times = colour.mock.calls.length
  grow(`${text} dört`)
  expect(colour.mock.calls.length).toBe(times)
})

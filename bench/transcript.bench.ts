/*
 * Builds a page around the real chat screen, serves it, and drives it through `window.bench`. It
 * first streams a long answer and compares its first and last tenth, then writes on at the end
 * both in the chat and in a plain element, and finally scrolls 200 unfolded cards. The steps build
 * on each other: writing on needs the streamed answer as the last card, and ending it must follow
 * all the writing.
 */
import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { build, preview } from 'vite'
import { frameFigures, framesWhile } from './frames.ts'
import { inMs, keep, median, openBrowser, openFolder, type Figure, type Often } from './measurement.ts'

const here = import.meta.dirname
const PIECE = 24
const PART = 6144
const SLOWDOWN = 4

/** Whether a long answer is written, and many cards are scrolled, without a stutter. */
export default async function* transcript(often: Often): AsyncGenerator<Figure> {
  const outDir = await openFolder()
  // Build and preview share these settings, so that the preview serves the folder just built.
  const site = {
    root: join(here, 'transcriptPage'),
    configFile: false as const,
    logLevel: 'error' as const,
    resolve: { alias: { '@': join(here, '../src') } },
    plugins: [vue(), tailwindcss()],
    build: { outDir, emptyOutDir: true },
  }
  await build(site)
  // Port 0 lets the system choose a free one, so the address is read from the server afterwards.
  const server = keep(await preview({ ...site, preview: { port: 0, host: '127.0.0.1' } }))
  const browser = await openBrowser()
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true })
  const page = await context.newPage()
  await page.goto(server.resolvedUrls!.local[0]!)
  await page.waitForFunction(() => 'bench' in window)

  const sample = await readFile(join(here, '../server/agent/longAnswers/uzun.md'), 'utf8')
  // All its sections are alike, so that only their place in the answer makes a difference.
  const sections = sample.slice(sample.indexOf('### 1.'))
  // 6144 × 8 gives 49,152 characters. The sections are repeated past that length and cut to it,
  // which makes 2,048 pieces of 24 and tenths of 204.
  const length = PART * often(8)
  const answer = sections.repeat(Math.ceil(length / sections.length)).slice(0, length)
  // A warm-up whose times are dropped. The second call starts with a new transcript, so its early
  // pieces are not slowed by code that runs for the first time.
  await page.evaluate(([text, piece]) => window.bench.stream(text, piece), [answer, PIECE] as const)
  const pieces = await page.evaluate(([text, piece]) => window.bench.stream(text, piece), [answer, PIECE] as const)
  const tenth = Math.floor(pieces.length / 10)
  const [first, last] = [median(pieces.slice(0, tenth)), median(pieces.slice(-tenth))]
  yield { what: `one more piece of a ${length / 1024} KB answer: at its start`, figure: inMs(first) }
  yield { what: 'the same at its end', figure: inMs(last) }
  yield { what: 'ratio', figure: (last / first).toFixed(2), goal: 'at most 1.5' }
  const session = await context.newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const drawn = async (isPlain: boolean) => {
    const more = sections.slice(0, PIECE * often(60))
    const write = () =>
      page.evaluate(([text, piece, plain]) => window.bench.writeOn(text, piece, plain), [more, PIECE, isPlain] as const)
    const { worked } = await framesWhile(page, session, write)
    // Work for one piece: 1,440 characters are 60 pieces, so the total is divided by 60. Using the
    // real length keeps this right if the sections are shorter than asked.
    return (worked * PIECE) / more.length
  }
  // The chat goes first. The plain text then copies the card with what was just added, so it is no
  // shorter than the answer it is compared with.
  const [inChat, plain] = [await drawn(false), await drawn(true)]
  yield { what: 'one more piece at its end, with all that is drawn for it', figure: inMs(inChat) }
  yield { what: 'the same in a plain text', figure: inMs(plain) }
  yield { what: 'ratio', figure: (inChat / plain).toFixed(2), goal: 'at most 2' }
  const end = await page.evaluate(() => window.bench.end())
  yield { what: 'showing that it is complete', figure: inMs(end) }

  const short = sample.slice(0, 700)
  await page.evaluate((text) => window.bench.showOpenCards(200, text), short)
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  const scrolled = await framesWhile(page, session, async () => {
    // A positive distance scrolls up, and showOpenCards leaves the list at its end. The gestures
    // lead to 6,000, 12,000, 3,000 and 15,000 pixels above it, if the list is that tall.
    for (const yDistance of [6000, 6000, -9000, 12_000].slice(0, often(4)))
      await session.send('Input.synthesizeScrollGesture', { x: 195, y: 420, yDistance, speed: 4000 })
  })
  yield* frameFigures(`scrolling 200 open cards, ${SLOWDOWN}× slowed`, scrolled)
}

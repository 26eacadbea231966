import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { setTimeout as wait } from 'node:timers/promises'
import { holdLastPlace } from '../src/main/start/lastPlace'
import { returnToOwnPlace } from '../src/platform/storage'
import type { ChatMessage } from '../src/wire/conversations'
import { createDevice, type TestDevice } from './support/serverDevice'
import { startServer, type TestServer } from './support/startServer'
import {
  codeOfAnotherDevice,
  forgetDevices,
  openStormyPage,
  standInForBrowser,
  type StormyPage,
} from './support/stormyPage'
import { wordsOf } from '../server/chat/envelope.ts'

/*
 * Whatever happens to the line, the page and the server: every prompt reaches the server, runs once and with its files,
 * and those of one conversation run in the order in which they were written. Each seed is another run of bad luck; a
 * failure names it.
 */
const SEEDS = (process.env.TOVIN_SEEDS ?? '1,2,3').split(',').map(Number)
const PROMPTS = 60
/** Another device closes a conversation while prompts of this one may still wait for it. */
const CLOSES_AT = 40
/** The page's clock runs this much faster than ours, so that a quarter of a minute's wait takes a moment. */
const HASTE = 20

let server: TestServer
let device: TestDevice
/** It has the same clock. */
let desk: TestDevice
let codeOfDesk: Awaited<ReturnType<typeof codeOfAnotherDevice>>
/** Asks again where a restart had cut the connection. */
const ask: TestDevice['ask'] = (...request) => device.ask(...request).catch(() => ask(...request))
const control = (order: string, body: object) => ask('POST', `/api/control/${order}`, body)

beforeAll(async () => {
  standInForBrowser(HASTE)
  server = await startServer({ agentSpeed: 200 })
  device = createDevice(server)
  await device.register()
  desk = createDevice(server, 'dev_desk')
  await desk.register()
  await control('device', { device_id: desk.id, status: 'approved' })
  codeOfDesk = await codeOfAnotherDevice()
}, 60_000)
afterAll(async () => {
  await vi.dynamicImportSettled()
  await server.close()
  vi.unstubAllGlobals()
})

/** The same numbers for the same seed. */
function dice(seed: number) {
  let state = seed
  const next = () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  const below = (limit: number) => Math.floor(next() * limit)
  return { below, one: <T>(list: T[]) => list[below(list.length)]! }
}

interface Asked {
  text: string
  files: string[]
}

async function promptsOf(conversation: string): Promise<Asked[]> {
  const { body } = await ask('GET', `/api/conversations/${conversation}`)
  const asked = (body.messages ?? []).filter(({ sender }: { sender: string }) => sender === 'user')
  return asked.map(({ text, attachments = [] }: { text: string; attachments: { url: string }[] }) => ({
    text: wordsOf(text),
    files: attachments.map(({ url }) => url),
  }))
}

async function isServerIdle(conversations: string[]): Promise<boolean> {
  const { body } = await ask('GET', '/api/chat/status')
  if (Object.keys(body.tasks).length) return false
  const waiting = await Promise.all(conversations.map((id) => ask('GET', `/api/conversations/${id}`)))
  return waiting.every((reply) => !reply.body.queue?.length)
}

let storms = 0

test.each(SEEDS)(
  'nothing is lost, nothing runs twice, and the order is kept (seed %i)',
  { timeout: 180_000 },
  async (seed) => {
    const conversations = ['ev', 'iş', 'yol'].map((name) => `${name}-${seed}-${++storms}`)
    const storm = storms
    const closing = `eski-${seed}-${storms}`
    forgetDevices()
    const atDesk = { conversation: `masa-${seed}-${storms}`, written: [] as string[], tab: new Map<string, string>() }
    const { below, one } = dice(seed)
    const nothingYet = () => Object.fromEntries(conversations.map((id) => [id, [] as string[]]))
    const [written, writtenInTab, added] = [nothingYet(), nothingYet(), nothingYet()]
    const [writtenBeforeClosing, halfWritten] = [[] as string[], [] as string[]]
    /** What was said to sub-tasks while they ran. */
    const replied: string[] = []
    /** These run beside the answer of their conversation, if there is one. */
    const beside = new Set<string>()
    const [edited, fileOf, told] = [new Set<string>(), new Map<string, string>(), [] as string[]]
    /** Where what was written before is late on its way, they may run first. */
    const spoken = new Set<string>()
    for (const id of [...conversations, closing, atDesk.conversation])
      await ask('POST', '/api/conversations', { conversation_id: id, project_id: 'tovin', title: id })
    let page = openStormyPage(server, device, told)
    let tab: StormyPage | undefined
    const openDesk = () => openStormyPage(server, desk, [], atDesk.tab, codeOfDesk)
    let other = openDesk()
    await other.show(atDesk.conversation)
    onTestFinished(() => {
      other.close()
      tab?.close()
      page.close()
    })

    const reload = () => {
      page.close()
      page = openStormyPage(server, device, told, page.tab)
    }
    const somewhere = () => one(['/api/chat/send', '/api/chat/queue/*', '/api/chat/queue/enqueue', '/api/chat/*'])
    const mishaps: (() => unknown)[] = [
      () => control('line', { close: true }),
      () => control('line', { isDeaf: true }),
      () => control('line', { isMute: true }),
      () => control('line', { isDeaf: false, isMute: false }),
      () => control('line', { isDeaf: false, isMute: false }),
      () => control('disturb', { path: somewhere(), status: 503, times: 1 + below(4) }),
      () => control('disturb', { path: somewhere(), lose: 'request', times: 1 + below(2) }),
      () => control('disturb', { path: somewhere(), lose: 'reply', times: 1 + below(2) }),
      () => control('disturb', { path: somewhere(), delay: 1 + below(100), times: 1 + below(3) }),
      () => control('disturb', { path: somewhere(), hang: true, times: 1 }),
      () => control('disturb', { path: '/api/conversations/*', text: '{"messages": [', times: 1 + below(3) }),
      () => control('disturb', { path: '/api/chat/status', text: '<html>Hoş geldiniz</html>', times: 1 + below(3) }),
      () => control('event', { event: { type: 'sync_state', tasks: {} } }),
      () => control('event', { event: { type: 'done', conversation_id: one(conversations), item_id: 'user_older' } }),
      () => control('event', { event: { type: 'step_update', conversation_id: one(conversations), prompt: 'eski' } }),
      () => server.restart(),
      reload,
    ]

    /** Somebody presses at the desk in the same millisecond. */
    function pressWithDesk(press: () => void, text: string) {
      const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now())
      press()
      atDesk.written.push(text)
      other.inside(() => void other.composer.sendPrompt({ text }))
      clock.mockRestore()
    }

    /** Opens a waiting prompt, if there is one, and changes its words. */
    async function editSomeWaitingPrompt() {
      const { conversations: shown, queue } = page
      const id = shown.activeConversationId.value
      const item = queue.messageQueue.value.at(-1)
      if (!id || !item?.text.startsWith('istem')) return
      page.inside(() => void queue.changeInQueue(id, item.id, { is_editing: true }))
      await wait(below(10))
      const text = `${item.text.replace(' düzeltildi', '')} düzeltildi`
      const changes = { text, is_editing: false, updated_at: new Date().toISOString() }
      page.inside(() => void queue.changeInQueue(id, item.id, changes))
      edited.add(item.text.match(/istem \d+/)![0])
    }

    /**
     * Writes behind what stands in the field and presses. The page may end in that moment, and what its owner finds in
     * the field again is pressed again.
     */
    async function pressInField(number: number) {
      const conversation = one(conversations)
      const text = `istem ${number}`
      const press = () => page.inside(() => void page.composer.handleQueueAction('queue', conversation))
      await page.show(conversation)
      written[conversation]!.push(text)
      page.inside(() => page.composer.setDraft([page.composer.inputPrompt.value, text].filter(Boolean).join('\n\n')))
      await wait(below(2))
      if (below(3)) press()
      if (below(2)) {
        await wait(below(3))
        reload()
        await page.show(conversation)
        await wait(5)
      }
      if (page.composer.inputPrompt.value.includes(text)) press()
    }

    /** An edit is open when the page is loaded anew: it goes on where it was. */
    async function reloadInAnEdit() {
      const conversation = page.conversations.activeConversationId.value
      // While one is open, the server goes on with those behind it.
      const card = page.conversations.messages.value.findLast(({ isQueued }) => isQueued)
      if (!conversation || !card?.text.match(/^istem \d+$/) || page.composer.inputPrompt.value) return
      const text = `${card.text} düzeltildi`
      page.inside(() => page.composer.editPrompt(card))
      if (page.composer.editingQueuedMessage.value?.id !== card.id) return
      page.inside(() => page.composer.setDraft(text))
      await wait(below(5))
      reload()
      await page.show(conversation)
      const isOpen = () => page.composer.inputPrompt.value.includes(text)
      for (let looks = 0; looks < 800 && !isOpen(); looks++) {
        // Where the conversation could not be fetched, its owner tries again.
        if (looks % 100 === 0) page.inside(() => void page.conversations.loadConversation(conversation))
        await wait(5)
      }
      expect(page.composer.inputPrompt.value, 'the words of an edit after a reload').toContain(text)
      const { editedPrompt } = page.composer
      if (!editedPrompt.value)
        return page.inside(() => page.composer.setDraft(page.composer.inputPrompt.value.replace(text, '').trim()))
      edited.add(card.text)
      const isEdited = () => Boolean(editedPrompt.value)
      for (let looks = 0; looks < 400 && isEdited(); looks++) {
        // A file that ended with the page may be asked for: its owner takes it away and presses again.
        if (looks === 200) page.attachments.attachedFiles.value = []
        if (looks % 20 === 0) page.inside(() => void page.composer.saveEditedPrompt())
        await wait(5)
      }
    }

    /** The file does not arrive, and its prompt comes back with it: its owner presses until both are taken. */
    async function pressWithFailingFile(text: string, file: ReturnType<StormyPage['attach']>) {
      await control('disturb', { path: '/api/chat/upload', status: 500, times: 1 + below(2) })
      page.inside(() => (page.attachments.attachedFiles.value = [file]))
      page.inside(() => page.composer.setDraft([page.composer.inputPrompt.value, text].filter(Boolean).join('\n\n')))
      const { composer, conversations: shown } = page
      const conversation = shown.activeConversationId.value!
      const isKept = () => page.inside(() => localStorage.getItem('tovin_drafts')?.includes(text))
      for (let looks = 0; isKept() || composer.inputPrompt.value.includes(text); looks++) {
        if (composer.inputPrompt.value.includes(text)) page.inside(() => void composer.sendMessage())
        // They come back only where their conversation stands.
        else if (looks % 50 === 49) page.inside(() => void shown.loadConversation(conversation))
        await wait(20)
      }
    }

    /** A new chat is loaded anew before its first prompt has left, and stands there again. */
    async function reloadInNewChat(number: number) {
      const text = `istem ${number}`
      await control('disturb', { path: '/api/chat/send', status: 503, times: 2 })
      await control('line', { isDeaf: true })
      page.inside(() => page.conversations.startNewChat())
      page.inside(() => void page.composer.sendPrompt({ text }))
      const begun = page.conversations.activeConversationId.value!
      conversations.push(begun)
      Object.assign(written, { [begun]: [text] })
      for (const others of [writtenInTab, added]) others[begun] = []
      reload()
      page.inside(returnToOwnPlace)
      page.inside(() => holdLastPlace(page))
      await page.inside(() => page.conversations.fetchConversations(true))
      await control('line', { isDeaf: false })
      expect(page.conversations.activeConversationId.value, 'the conversation after a reload').toBe(begun)
    }

    const beginToWriteIn = ({ composer, inside }: StormyPage, half: string) =>
      inside(() => composer.setDraft([composer.inputPrompt.value, half].filter(Boolean).join('\n\n')))

    /** Between two that are written. What comes behind it must leave its words alone. */
    async function speak(number: number) {
      const conversation = one(conversations)
      const [before, said, behind] = [`istem ${number}`, `istem ${number + PROMPTS}`, `istem ${number + 2 * PROMPTS}`]
      await page.show(conversation)
      written[conversation]!.push(before, said, behind)
      spoken.add(said)
      await control('agent', { speed: 4 })
      await control('voice', { heard: said })
      page.inside(() => void page.composer.sendPrompt({ text: before }))
      await page.speak()
      page.inside(() => void page.composer.sendPrompt({ text: behind, how: 'queue' }))
      await wait(below(50))
      await control('agent', { speed: 200 })
    }

    /** While one answer is being written, another prompt runs beside it, and its reader has more to say to that one. */
    async function replyToSubTask(number: number) {
      const conversation = one(conversations)
      const [main, side, reply] = [`istem ${number}`, `istem ${number + PROMPTS}`, `söz ${storm}.${number}`]
      await page.show(conversation)
      written[conversation]!.push(main, side)
      beside.add(side)
      await control('agent', { speed: 4 })
      page.inside(() => void page.composer.sendPrompt({ text: main }))
      page.inside(() => void page.composer.sendPrompt({ text: `yan görev: ${side}`, how: 'queue' }))
      const isIt = ({ isStreaming, parallelConvId }: ChatMessage) => Boolean(isStreaming && parallelConvId)
      const findAnswer = () => page.conversations.messages.value.find(isIt)
      for (let looks = 0; looks < 60 && !findAnswer(); looks++) await wait(5)
      const answer = findAnswer()
      if (answer) {
        const replyTo = page.replies.referenceTo(answer)
        replied.push(reply)
        page.inside(() => void page.composer.sendPrompt({ text: reply, replyTo }))
        if (below(3) === 0) await one(mishaps)()
      }
      await wait(below(50))
      await control('agent', { speed: 200 })
    }

    /** Both tabs show it, and either of them may send it. */
    async function sendSpokenDraft(number: number) {
      const conversation = one(conversations)
      const second = (tab ??= openStormyPage(server, device, told))
      const both = [page, second]
      const fields = () => both.map(({ composer }) => composer.inputPrompt.value)
      for (const shown of both) await shown.show(conversation)
      // What has waited for this conversation stands there now.
      if (fields().join('')) return
      const text = `istem ${number}`
      await control('voice', { heard: text })
      await page.speak(true)
      await second.inside(() => second.voice.restoreVoiceDraftState())
      expect(fields(), 'a spoken draft in two tabs').toEqual([text, text])
      const sender = one(both)
      const list = sender === page ? written : writtenInTab
      list[conversation]!.push(text)
      sender.inside(() => void sender.composer.handleQueueAction('queue', conversation))
      await vi.waitFor(() => expect(fields(), 'a spoken draft that one tab has sent').toEqual(['', '']))
    }

    /** The same device has a second tab open, perhaps on the same conversation. */
    async function writeInOtherTab(number: number) {
      const conversation = one(conversations)
      // Somebody has begun to write, there or in the first tab, and never sends it.
      const half = `yarım ${number}`
      const isCopied = !tab && below(2) === 0
      if (!tab) {
        halfWritten.push(half)
        if (isCopied) beginToWriteIn(page, half)
        await wait(1)
        tab = openStormyPage(server, device, told)
        if (!isCopied) beginToWriteIn(tab, half)
      }
      await tab.show(conversation)
      const text = `istem ${number}`
      writtenInTab[conversation]!.push(text)
      if (isCopied) {
        // What a closed tab had left behind may stand there, too.
        const others = tab.composer.inputPrompt.value.replace(half, '').trim()
        tab.inside(() => tab!.composer.setDraft([others, text].filter(Boolean).join('\n\n')))
        await wait(below(2))
        tab.inside(() => void tab!.composer.handleQueueAction('queue', conversation))
      } else tab.inside(() => void tab!.composer.sendPrompt({ text }))
      if (below(4)) return
      tab.close()
      tab = undefined
    }

    for (let number = 1; number <= PROMPTS; number++) {
      if (number === CLOSES_AT) await ask('PATCH', `/api/conversations/${closing}`, { is_closed: true })
      const chance = below(17)
      if (chance > 14) {
        await (chance === 15 ? speak : replyToSubTask)(number)
        continue
      }
      if (chance === 11) {
        await sendSpokenDraft(number)
        continue
      }
      if (chance === 10 && below(2)) {
        await reloadInNewChat(number)
        continue
      }
      if (chance === 12 && number < CLOSES_AT) {
        await page.show(closing)
        writtenBeforeClosing.push(`istem ${number}`)
        page.inside(() => void page.composer.sendPrompt({ text: `istem ${number}`, how: 'queue' }))
        continue
      }
      if (chance === 0 || chance > 12) {
        await (chance ? pressInField : writeInOtherTab)(number)
        // What a page that is closed here had still in hand ends before another one begins.
        await wait(0)
        continue
      }
      const conversation = one(conversations)
      await page.show(conversation)
      if (chance <= 2) {
        // The same words each time, as people write them.
        added[conversation]!.push('devam et')
        page.inside(() => void page.composer.sendPrompt({ text: 'devam et', how: 'append' }))
      } else {
        const text = `istem ${number}`
        written[conversation]!.push(text)
        if (chance === 4) {
          beside.add(text)
          page.inside(() => void page.composer.sendPrompt({ text: `yan görev: ${text}`, how: 'queue' }))
          continue
        }
        const file = chance === 3 && page.attach(`${number}.txt`)
        if (file) fileOf.set(text, file.name)
        if (file) await control('disturb', { path: '/api/chat/upload', delay: below(200), times: 1 })
        if (file && below(2)) {
          await pressWithFailingFile(text, file)
          continue
        }
        // One that starts at once is not handed over before its files are there: until then the composer keeps it.
        const how = file ? 'queue' : one([undefined, undefined, 'queue'] as const)
        const press = () =>
          page.inside(() => void page.composer.sendPrompt({ text, attachments: file ? [file] : [], how }))
        if (below(2)) pressWithDesk(press, text)
        else press()
      }
      if (below(5) === 0) await editSomeWaitingPrompt()
      if (below(12) === 0) await reloadInAnEdit()
      if (below(3) === 0) await one(mishaps)()
      await wait(below(25))
    }

    await control('reset', {})
    reload() // what a closed tab has left behind goes with the next start
    other.close()
    other = openDesk()
    await page.show(conversations[0]!)
    const end = Date.now()
    /** The server lets go of an edit whose page has ended after five minutes, by the clock of the pages. */
    async function endForgottenEdits() {
      if (Date.now() - end < (5 * 60_000) / HASTE) return
      const lists = await Promise.all(conversations.map((id) => ask('GET', `/api/conversations/${id}`)))
      for (const { id, is_editing } of lists.flatMap(({ body }) => body.queue ?? []))
        if (is_editing) await ask('PATCH', `/api/chat/queue/item/${id}`, { is_editing: false })
    }
    async function checkAll() {
      await endForgottenEdits()
      for (const { delivery } of [page, other]) expect(delivery.pendingPromptDeliveries()).toEqual([])
      expect(await isServerIdle([...conversations, atDesk.conversation])).toBe(true)
      expect((await promptsOf(atDesk.conversation)).map(({ text }) => text)).toEqual(atDesk.written)
      for (const id of conversations) {
        const ran = await promptsOf(id)
        const found = (pattern: RegExp) => ran.flatMap(({ text }) => text.match(pattern) ?? [])
        // Between two tabs there is no order; each keeps its own.
        const inTab = new Set(writtenInTab[id])
        // What came back from the closed conversation may have gone along with what was written behind it.
        const asked = found(/istem \d+/g).filter((text) => !writtenBeforeClosing.includes(text))
        for (const [shouldBe, isMeant] of [
          [written[id]!, (text: string) => !inTab.has(text)],
          [writtenInTab[id]!, (text: string) => inTab.has(text)],
        ] as const) {
          const here = asked.filter(isMeant)
          expect(here.toSorted(), id).toEqual(shouldBe.toSorted())
          // While one is open in an edit, or the server still believes so, it goes on with those behind it.
          // A sub-task overtakes what waits before it.
          const isUnchanged = (text: string) => ![edited, spoken, beside].some((few) => few.has(text))
          expect(here.filter(isUnchanged), id).toEqual(shouldBe.filter(isUnchanged))
        }
        expect(found(/devam et/g), id).toEqual(added[id])
        for (const { text, files } of ran) {
          const name = text.match(/istem \d+/)?.[0] ?? ''
          if (edited.has(name)) expect(text).toContain('düzeltildi')
          // Without its file it goes only where its owner has been told.
          const file = fileOf.get(name)
          const isLost = told.some((message) => message.includes(`"${file}" sunucuya ulaşmadı`))
          if (file && !isLost) expect(files.join(), name).toMatch(/^\/api\/uploads\//)
          expect(files.join()).not.toContain('blob:')
        }
      }
    }
    /** Two answers of one conversation stay two, each under its own prompt. */
    async function checkView() {
      const { activeConversationId, messages } = page.conversations
      const { body } = await ask('GET', `/api/conversations/${activeConversationId.value}`)
      const inShort = (cards: readonly { sender: string; text: string }[]) =>
        cards.map(({ sender, text }) => `${sender} ${text.trim()}`)
      expect(inShort(messages.value)).toEqual(inShort(body.messages))
    }
    /** Each has run, or its words are its writer's again. */
    async function checkClosed() {
      const everywhere = await Promise.all([closing, ...conversations].map(promptsOf))
      const texts = everywhere.flat().flatMap(({ text }) => text.match(/istem \d+/g) ?? [])
      const ran = texts.filter((text) => writtenBeforeClosing.includes(text))
      // They may wait for their conversation.
      for (const opened of [page, tab]) await opened?.show(closing)
      const drafts = [page, tab].map((opened) => opened?.composer.inputPrompt.value).join('\n')
      const back = drafts.match(/istem \d+/g) ?? []
      // Two tabs may share them out.
      expect(new Set([...ran, ...back]), closing).toEqual(new Set(writtenBeforeClosing))
      expect(ran.length, closing).toBe(new Set(ran).size)
    }
    /** What nobody has sent stands in a field still, or went along with what its owner wrote behind it. */
    async function checkHalfWritten() {
      const ran = (await Promise.all(conversations.map(promptsOf))).flat().map(({ text }) => text)
      const fields = [page, tab].map((opened) => opened?.composer.inputPrompt.value)
      expect([...ran, ...fields].join('\n').match(/yarım \d+/g) ?? []).toEqual(expect.arrayContaining(halfWritten))
    }
    /** Each reached one turn, once. The prompt of a sub-task stands in two transcripts. */
    async function checkReplies() {
      const { body } = await ask('GET', '/api/conversations?project_id=tovin')
      const details = await Promise.all(
        body.conversations.map(({ id }: { id: string }) => ask('GET', `/api/conversations/${id}`)),
      )
      const messages: ChatMessage[] = details.flatMap((detail) => detail.body.messages)
      const ofThisStorm = new RegExp(`söz ${storm}\\.\\d+`, 'g')
      const asked = new Map(messages.map(({ id, sender, text }) => [id, sender === 'user' ? wordsOf(text) : '']))
      const heard = [...asked.values()].flatMap((text) => text.match(ofThisStorm) ?? [])
      expect(heard.toSorted()).toEqual(replied.toSorted())
    }
    const checks = () => checkAll().then(checkView).then(checkClosed).then(checkHalfWritten).then(checkReplies)
    await vi.waitFor(checks, {
      timeout: 60_000,
      interval: 200,
    })
  },
)

// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { held } from '../../../tests/support/conversationPage'
import { answer, openChat, prompt, streaming } from '../../../tests/support/openChat'
import type { ChatMessage, ScrollState } from '@/wire/conversations'

const CARD = 400
const VIEW = 600

/** A chat whose cards are all 400 px high, in a view of 600 px. What depends on real layout is tried in a browser. */
async function read(cards: ChatMessage[] = conversation) {
  const page = await openChat(cards)
  const view = document.createElement('section')
  let top = 0
  const spacer = () => (page.turns.isGenerating.value ? page.reading.heldAtTop('open').spacer : 0)
  const height = () => page.conversations.messages.value.length * CARD + spacer()
  Object.defineProperties(view, {
    clientHeight: { value: VIEW },
    scrollHeight: { get: height },
    scrollTop: {
      get: () => top,
      set(to: number) {
        top = Math.max(0, Math.min(to, height() - VIEW))
      },
    },
  })
  view.getBoundingClientRect = () => new DOMRect(0, 50, 500, VIEW)
  const draw = () =>
    view.replaceChildren(
      ...page.conversations.messages.value.map(({ id }, index) => {
        const card = document.createElement('div')
        card.id = `msg-${id}`
        card.getBoundingClientRect = () => new DOMRect(0, 50 + index * CARD - top, 500, CARD)
        return card
      }),
    )
  document.body.replaceChildren(view)
  draw()
  const { reading } = page
  reading.startReading()
  reading.chatContainer.value = view
  await vi.advanceTimersByTimeAsync(2000)

  const scrollTo = (offset: number) => {
    view.scrollTop = offset
    reading.onChatScroll()
  }
  const stored = () => JSON.parse(localStorage.getItem('tovin_scroll_open') ?? 'null') as ScrollState | null
  return { ...page, view, draw, scrollTo, stored }
}

const conversation = [prompt('p1', 'bir'), answer('s1', 'A'), prompt('p2', 'iki'), answer('s2', 'B')]
const END = 4 * CARD - VIEW

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'requestAnimationFrame'] }))
afterEach(() => {
  vi.useRealTimers()
  localStorage.clear()
})

it('stays with a prompt that is sent while its conversation is still being brought', async () => {
  const left = { conv_id: 'open', last_message_id: 's1', scroll_top: CARD, timestamp: Date.now() }
  localStorage.setItem('tovin_scroll_open', JSON.stringify(left))
  const { conversations, reading, routes, view } = await read()
  expect(view.scrollTop).toBe(CARD)
  const again = held({ id: 'open', messages: conversation })
  routes['GET /api/conversations/open'] = again.answer
  const load = conversations.loadConversation('open')
  await vi.advanceTimersByTimeAsync(10)
  reading.showOwnPrompt(true)
  await vi.advanceTimersByTimeAsync(10)
  again.release()
  await load
  await vi.advanceTimersByTimeAsync(2000)
  expect(view.scrollTop).toBe(END)
})

it('leaves the oldest cards drawn while they are read, whatever is said at the end', async () => {
  const long = Array.from({ length: 130 }, (_, index) => prompt(`c${index}`, `${index}`))
  const { conversations, scrollTo, transcript } = await read(long)
  const oldest = () => transcript.visibleMessages.value[0]!.id
  conversations.addCard(prompt('new', 'yeni'))
  await vi.advanceTimersByTimeAsync(0)
  expect(oldest()).toBe('c11')
  scrollTo(12 * CARD)
  await vi.advanceTimersByTimeAsync(500)
  conversations.addCard(prompt('newer', 'daha yeni'))
  await vi.advanceTimersByTimeAsync(0)
  expect(oldest()).toBe('c11')
})

describe('a position', () => {
  it('names the card at the upper edge, and is sent when the scrolling has come to rest', async () => {
    const { scrollTo, stored, sent } = await read()
    const saves = () => sent('POST /api/conversations/open/scroll')
    const before = saves().length
    scrollTo(CARD - 13)
    vi.advanceTimersByTime(120)
    expect(stored()).toMatchObject({ last_message_id: 'p1', msg_pixel_offset: 387, msg_offset_ratio: 0.968 })
    scrollTo(CARD - 12)
    vi.advanceTimersByTime(120)
    expect(stored()).toMatchObject({ last_message_id: 's1', msg_pixel_offset: -12, is_near_bottom: false })
    expect(saves()).toHaveLength(before)
    vi.advanceTimersByTime(280)
    expect(saves()).toHaveLength(before + 1)
    expect(saves().at(-1)!.body).toMatchObject({ clear_unseen: true, scroll_state: { last_message_id: 's1' } })
  })

  it('is handed out as a copy, and a bare number in the storage is none', async () => {
    const { reading } = await read()
    const state = reading.saveSmartScroll(true)!
    state.scroll_top = 77_777
    expect(reading.getSavedScrollAnchorForActiveConv()!.scroll_top).not.toBe(77_777)
    localStorage.setItem('tovin_scroll_else', '120')
    expect(reading.getSavedScrollAnchorForActiveConv('else')).toBeNull()
  })

  it.each<[string, Partial<ScrollState>, number]>([
    ['the end', { is_near_bottom: true, last_message_id: 'p1' }, END],
    ['the end by its share', { user_scrolled_up: false, scroll_ratio: 0.97 }, END],
    [
      'its card, when a turn was running',
      { is_near_bottom: true, had_ongoing_on_close: true, last_message_id: 's1' },
      400,
    ],
    [
      'its card, when the reader had scrolled',
      { user_scrolled_up: true, scroll_ratio: 0.97, last_message_id: 's1' },
      400,
    ],
    ['the exact place on the same device', { last_message_id: 's1', msg_offset_ratio: 0.5, scroll_top: 628 }, 628],
    ['the share of the card on another one', { last_message_id: 's1', msg_offset_ratio: 0.5, scroll_top: 629 }, 600],
    [
      'its line in an answer that has grown since',
      {
        last_message_id: 's1',
        msg_offset_ratio: 0.9,
        msg_pixel_offset: 150,
        had_ongoing_on_close: true,
        device_id: '',
      },
      550,
    ],
    ['the offset of a message that is gone', { last_message_id: 'x', scroll_top: 0, scroll_ratio: 0.5 }, 0],
  ])('leads back to %s', async (_where, state, offset) => {
    const { reading, view } = await read()
    view.scrollTop = 200
    reading.applySmartScroll({ conv_id: 'open', ...state })
    await vi.advanceTimersByTimeAsync(700)
    expect(view.scrollTop).toBe(offset)
  })

  it('moves no other conversation, and no reader who has taken over', async () => {
    const { reading, view, conversations } = await read()
    view.scrollTop = 200
    reading.applySmartScroll({ conv_id: 'open', last_message_id: 's2' })
    reading.onUserScrollIntent(new WheelEvent('wheel', { deltaY: 5 }))
    await vi.advanceTimersByTimeAsync(700)
    expect(view.scrollTop).toBe(200)
    reading.applySmartScroll({ conv_id: 'open', last_message_id: 's2' })
    conversations.showConversation('else')
    await vi.advanceTimersByTimeAsync(700)
    expect(view.scrollTop).toBe(200)
  })
})

describe('a prompt at the top', () => {
  it('is held until the reader scrolls, and never is an answer', async () => {
    const { reading, view, scrollTo } = await read()
    reading.alignPromptToTopAndLock('s1', null, true)
    await vi.advanceTimersByTimeAsync(250)
    expect(reading.heldAtTop('open').prompt?.id).toBe('p1')
    expect(reading.heldAtTop('open').bookmark).toMatchObject({ msgId: 'p1', isOngoingPin: true })

    reading.alignPromptToTopAndLock('p2', null, true)
    await vi.advanceTimersByTimeAsync(250)
    expect(view.scrollTop).toBe(2 * CARD - 8)
    reading.scrollChatToBottom()
    await vi.advanceTimersByTimeAsync(300)
    expect(view.scrollTop).toBe(2 * CARD - 8)
    expect(reading.getSavedScrollAnchorForActiveConv()).toMatchObject({
      lock_prompt_on_open: true,
      is_near_bottom: false,
    })
    await vi.advanceTimersByTimeAsync(600)
    scrollTo(700)
    expect(reading.heldAtTop('open').prompt).toBeNull()
    expect(reading.getSavedScrollAnchorForActiveConv()).toMatchObject({ lock_prompt_on_open: false })
  })

  it('is found again when the transcript has given it another id', async () => {
    const { reading, conversations, draw } = await read([
      prompt('user_1', 'ilk istem'),
      answer('s1', 'A'),
      ...conversation,
    ])
    reading.alignPromptToTopAndLock('user_1', null, true)
    conversations.messages.value[0]!.id = 'prompt_9'
    draw()
    await vi.advanceTimersByTimeAsync(250)
    expect(reading.heldAtTop('open').prompt?.id).toBe('prompt_9')
    expect(reading.heldAtTop('open').bookmark?.msgId).toBe('prompt_9')
  })

  it('gives way to the one that a tapped notice names', async () => {
    const { conversations, reading, routes } = await read()
    reading.alignPromptToTopAndLock('p1', null, true)
    await vi.advanceTimersByTimeAsync(250)
    // It is not the first one, and he has read on since, on another device.
    const scroll_state = { last_message_id: 's2' }
    routes['GET /api/conversations/open'] = { id: 'open', messages: conversation, unread_count: 2, scroll_state }
    await conversations.loadConversation('open', { fromNotification: true, notificationPromptPrefix: 'iki' })
    expect(reading.heldAtTop('open').prompt?.id).toBe('p2')
  })

  it('has room below it while its answer is short and grows, and no longer', async () => {
    const { reading, turns, view } = await read([...conversation, prompt('p3', 'üç')])
    const align = () => (reading.alignPromptToTopAndLock('p3'), vi.advanceTimersByTimeAsync(250))
    await align()
    expect(reading.heldAtTop('open').spacer).toBe(0)
    turns.showTurn()
    await align()
    expect([reading.heldAtTop('open').spacer, view.scrollTop]).toEqual([192, 4 * CARD - 8])
    reading.finalizeStreamingTopLockSpacer()
    expect(reading.heldAtTop('open').spacer).toBe(0)
  })

  it('waits for the reader of an answer that came while nobody looked: the first one that was not seen', async () => {
    const { reading, stored } = await read()
    reading.markAwayResponsePromptLock('open', 'görülüyor')
    expect(reading.heldAtTop('open').prompt).toBeNull()
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
    reading.markAwayResponsePromptLock('open', 'ilk', 'p1')
    reading.markAwayResponsePromptLock('open', 'sonraki', 'p2')
    vi.restoreAllMocks()
    expect(reading.heldAtTop('open').prompt?.id).toBe('p1')
    expect(stored()).toMatchObject({ has_unseen_responses: true, first_unseen_prompt_text: 'ilk' })
  })
})

it('returns to the first unseen prompt by its words, not by the directive that another device has noted', async () => {
  const { conversations, reading, routes } = await read()
  const first_unseen_prompt_text = '<!-- TOVIN_AUTONOMOUS_PERSONA_START -->\n[TOVIN OTONOM İŞ AKIŞI & PERSONA AK'
  const scroll_state = { has_unseen: true, first_unseen_prompt_text, ongoing_prompt_text: 'bir' }
  routes['GET /api/conversations/open'] = { id: 'open', messages: conversation, scroll_state }
  await conversations.loadConversation('open')
  expect(reading.heldAtTop('open').prompt?.id).toBe('p1')
})

const toTheEnd = { last_message_id: 's2', is_near_bottom: true }
it.each<[string, number, Partial<ScrollState>, string | undefined]>([
  ['is not held once all was read', 30, toTheEnd, undefined],
  ['is not held once its reader has come further, whatever came since', 9, { last_message_id: 's1' }, undefined],
  ['gives way to what was answered after he had read to the end', 9, toTheEnd, 'p3'],
  ['is held if it only stood on the screen', 30, { last_message_id: 'p1', is_near_bottom: true }, 'p1'],
  ['is held while it is unseen, too', 30, { ...toTheEnd, has_unseen_responses: true }, 'p1'],
  ['is held if it was still being answered', -1, { last_message_id: 's1', is_near_bottom: true }, 'p1'],
])('a prompt whose answer was not seen here, on another device %s', async (_how, readAt, place, promptId) => {
  const { conversations, reading, routes, server } = await read()
  const start = Date.now()
  const at = (seconds: number) => ({ finished_at_iso: new Date(start + seconds * 1000).toISOString() })
  // What the clock of this device says is of no account.
  server.deviceTime = (seconds) => (seconds - 300) * 1000
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  reading.markAwayResponsePromptLock('open', 'bir', 'p1')
  vi.restoreAllMocks()
  const messages = [prompt('p1', 'bir'), answer('s1', 'A', at(0)), prompt('p2', 'iki'), answer('s2', 'B', at(5))]
  messages.push(prompt('p3', 'üç'), answer('s3', 'C', at(20)))
  const scroll_state = { conv_id: 'open', timestamp: start + readAt * 1000, ...place }
  routes['GET /api/conversations/open'] = { id: 'open', messages, scroll_state, unread_count: 1 }
  await conversations.loadConversation('open')
  expect(reading.heldAtTop('open').prompt?.id).toBe(promptId)
})

it.each([
  ['the first of several answers that nobody has seen, though only the last one is known as missed', 2, null, 'p1'],
  ['none that he has read, whatever the server counts', 9, 's1', 'p2'],
  ['the one that is known as missed, where the server counts none', 0, null, 'p4'],
])('leads to %s', async (_which, unread_count, last_message_id, promptId) => {
  const { conversations, reading, routes } = await read()
  const besides = answer('s9', 'Yan iş', { parallelConvId: 'else' })
  const messages = [...conversation, prompt('p3', 'üç'), besides, prompt('p4', 'dört'), streaming('s4')]
  const scroll_state = { last_message_id, had_ongoing_on_close: true, first_ongoing_prompt_text: 'dört' }
  const unread = { had_unread_before_open: true, unread_count }
  routes['GET /api/conversations/open'] = { id: 'open', messages, scroll_state, ...unread }
  await conversations.loadConversation('open')
  expect(reading.heldAtTop('open').prompt?.id).toBe(promptId)
})

it.each([
  ['leads nobody back to what was being answered when he left, if he has read it on another device', 'phone', 'p2'],
  ['takes nothing for read elsewhere by what this device itself has told of its reader', 'laptop', 'p1'],
])('%s', async (_what, device_id, promptId) => {
  const { conversations, reading, routes } = await read()
  const timestamp = Date.now()
  const here = { conv_id: 'open', device_id: 'laptop', last_message_id: 'p1', first_ongoing_msg_id: 'p1', timestamp }
  localStorage.setItem('tovin_scroll_open', JSON.stringify(here))
  const scroll_state = { device_id, last_message_id: 's1', is_near_bottom: true, timestamp }
  const old = answer('s1', 'A', { finished_at_iso: new Date(timestamp).toISOString() })
  const messages = [prompt('p1', 'bir'), old, prompt('p2', 'iki'), answer('s2', 'B')]
  routes['GET /api/conversations/open'] = { id: 'open', messages, scroll_state, had_unread_before_open: true }
  await conversations.loadConversation('open')
  expect(reading.heldAtTop('open').prompt?.id).toBe(promptId)
})

it('leaves a reader at his line in an answer that ended while he was elsewhere', async () => {
  const { conversations, reading, routes, scrollTo, stored, view } = await read()
  scrollTo(1.5 * CARD)
  await vi.advanceTimersByTimeAsync(500)
  await conversations.loadConversation('else')
  const scroll_state = stored()
  reading.markAwayResponsePromptLock('open', 'bir', 'p1')
  routes['GET /api/conversations/open'] = { id: 'open', messages: conversation, scroll_state, unread_count: 1 }
  await conversations.loadConversation('open')
  await vi.advanceTimersByTimeAsync(2000)
  expect([view.scrollTop, reading.heldAtTop('open').prompt]).toEqual([1.5 * CARD, null])
})

it('passes nothing that another device had not fetched yet when it took its reader to be at the end', async () => {
  const { conversations, reading, routes, view } = await read()
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  reading.markAwayResponsePromptLock('open', 'bir', 'p1')
  vi.restoreAllMocks()
  const done = { finished_at_iso: new Date().toISOString() }
  const messages = [prompt('p1', 'bir'), answer('s1', 'A', done), prompt('p2', 'iki'), answer('s2', 'B', done)]
  const scroll_state = {
    last_message_id: 's1',
    msg_offset_ratio: 0.5,
    is_near_bottom: true,
    timestamp: Date.now() + 9000,
  }
  routes['GET /api/conversations/open'] = { id: 'open', messages, scroll_state }
  await conversations.loadConversation('open')
  await vi.advanceTimersByTimeAsync(2000)
  expect([view.scrollTop, reading.heldAtTop('open').isPaused]).toEqual([1.5 * CARD, false])
})

it.each<[string, Partial<ScrollState>]>([
  ['', {}],
  [' while an answer was being written', { had_ongoing_on_close: true, first_ongoing_msg_id: 'p2' }],
])('a reader goes on where he left it here%s, whatever was read on another device', async (_when, left) => {
  const { conversations, routes, view } = await read()
  const here = { conv_id: 'open', last_message_id: 's1', is_near_bottom: false, timestamp: Date.now(), ...left }
  localStorage.setItem('tovin_scroll_open', JSON.stringify(here))
  const scroll_state = { conv_id: 'open', ...toTheEnd, timestamp: Date.now() + 9000 }
  routes['GET /api/conversations/open'] = { id: 'open', messages: conversation, scroll_state }
  await conversations.loadConversation('open')
  await vi.advanceTimersByTimeAsync(2000)
  expect(view.scrollTop).toBe(CARD)
})

it.each([
  ['is marked, also under the id that the transcript gives it', 0, 'prompt_9'],
  ['that its reader has in sight is not marked', 700, undefined],
])('a prompt whose answer has ended %s', async (_what, top, marked) => {
  const asked = [prompt('user_1', 'iki'), streaming('tovin_1', 'B')]
  const { conversations, hear, reading, routes, view } = await read([...conversation.slice(0, 2), ...asked])
  view.scrollTop = top
  hear('done', { response: 'B' })
  const messages = [...conversation.slice(0, 2), prompt('prompt_9', 'iki'), answer('s2', 'B')]
  routes['GET /api/conversations/open'] = { id: 'open', messages }
  await conversations.loadConversation('open', { skipScroll: true })
  expect(reading.heldAtTop('open').bookmark?.msgId).toBe(marked)
})

it.each([
  ['in the middle', CARD, CARD - (VIEW - CARD) / 2],
  ['from its beginning, where it is longer than the view', 3 * CARD, CARD - 12],
])('leads to a card %s, where its reader is from then on', async (_where, height, top) => {
  const { reading, view, scrollTo } = await read()
  const card = view.children[1]!
  card.getBoundingClientRect = () => new DOMRect(0, 50 + CARD - view.scrollTop, 500, height)
  scrollTo(CARD + 100)
  await vi.advanceTimersByTimeAsync(500)
  view.scrollTo = (to: any) => void (view.scrollTop = to.top)
  expect(reading.showCard('s1')).toBe(true)
  await vi.advanceTimersByTimeAsync(2000)
  expect(view.scrollTop).toBe(top)
  expect(reading.getSavedScrollAnchorForActiveConv()).toMatchObject({ last_message_id: 's1', scroll_top: top })
  // A turned device leads back to the card, not to where he was reading in it before.
  window.dispatchEvent(new Event('orientationchange'))
  expect(view.scrollTop).toBe(CARD)
})

describe('whose scroll it is', () => {
  it.each([
    [50, true],
    [51, false],
  ])('%i px before the end, everything counts as seen: %s', async (below, isSeen) => {
    const { reading, scrollTo } = await read()
    reading.setBookmark('open', 'p2')
    reading.pauseFollowing('open')
    scrollTo(END - below)
    expect(reading.heldAtTop('open').bookmark !== null).toBe(!isSeen)
    expect(reading.showScrollBottomBtn.value).toBe(!isSeen)
  })

  it('what moves behind another screen is read by nobody', async () => {
    const { reading, screens, scrollTo } = await read()
    reading.setBookmark('open', 'p2')
    screens.activeMainScreen.value = 'crm'
    scrollTo(END)
    expect(reading.heldAtTop('open').bookmark).not.toBeNull()
  })

  it('the page’s own move releases nothing and saves nothing', async () => {
    const { reading, scrollTo, stored } = await read()
    reading.saveSmartScroll(true)
    const before = stored()
    reading.pauseFollowing('open')
    reading.markProgrammaticScroll()
    scrollTo(300)
    vi.advanceTimersByTime(500)
    expect(reading.heldAtTop('open').isPaused).toBe(true)
    expect(stored()).toEqual(before)
  })

  it.each<[string, [number, number], boolean]>([
    ['7 px down', [0, 7], false],
    ['8 px down', [0, 8], true],
    ['more to the side than down', [21, 20], false],
  ])('a finger that moves %s', async (_how, [right, down], isScrolling) => {
    const { reading } = await read()
    reading.pauseFollowing('open')
    const touch = (clientX: number, clientY: number) => ({ touches: [{ clientX, clientY }] }) as unknown as TouchEvent
    reading.onUserTouchStartScroll(touch(100, 100))
    reading.onUserScrollIntent(touch(100 + right, 100 + down))
    expect(reading.heldAtTop('open').isPaused).toBe(!isScrolling)
  })

  it('a hand on a chat that fits the screen has read it all', async () => {
    const { reading } = await read(conversation.slice(0, 1))
    reading.setBookmark('open', 'p1')
    reading.onUserScrollIntent(new WheelEvent('wheel', { deltaY: -5 }))
    expect([reading.heldAtTop('open').bookmark, reading.showScrollBottomBtn.value]).toEqual([null, false])
  })

  it.each([
    ['on from', 5, false],
    ['back from', -5, true],
  ])('a hand that goes %s the end of a chat', async (_how, deltaY, isMarked) => {
    const { reading, view } = await read()
    view.scrollTop = END
    reading.setBookmark('open', 'p1')
    reading.onUserScrollIntent(new WheelEvent('wheel', { deltaY }))
    expect(reading.heldAtTop('open').bookmark !== null).toBe(isMarked)
  })

  it('a prompt that waits takes nobody away from what he reads, and is told of at the way down', async () => {
    const { reading, view } = await read()
    view.scrollTop = 200
    reading.showOwnPrompt()
    await vi.advanceTimersByTimeAsync(300)
    expect([view.scrollTop, reading.sentBelow.value, reading.showScrollBottomBtn.value]).toEqual([200, 1, true])
    reading.scrollChatToBottom(true)
    await vi.advanceTimersByTimeAsync(300)
    expect([view.scrollTop, reading.sentBelow.value]).toEqual([END, 0])
  })

  it('a growing answer is looked at now and then, and never followed', async () => {
    const { reading, view, conversations } = await read()
    view.scrollTop = END
    reading.showScrollBottomBtn.value = false
    conversations.addCard(streaming('s3'))
    reading.handleStreamingScrollUpdate('else')
    expect(reading.showScrollBottomBtn.value).toBe(false)
    reading.handleStreamingScrollUpdate('open')
    expect([reading.showScrollBottomBtn.value, view.scrollTop]).toEqual([true, END])
  })
})

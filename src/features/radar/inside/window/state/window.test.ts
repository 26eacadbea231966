// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, reactive, type EffectScope } from 'vue'
import { createDrafts, type Drafts } from '@/ui/fields/drafts'
import { scopeLabels } from '../../seed/scopes'
import { createRadarWindow } from '../createRadarWindow'
import { createInstallations } from './createInstallations'

let scope: EffectScope
let sent: { prompt: string; isOwn?: boolean; groupTitle?: string }[]
let told: string[]
let drafts: Drafts

function open() {
  const installations = createInstallations()
  const door = { leave: () => {}, handleRadarSendToChat: (payload: (typeof sent)[0]) => void sent.push(payload) }
  const toast = { showGuideToast: (words: string) => void told.push(words) }
  return scope.run(() => reactive(createRadarWindow(door, installations, toast, drafts)))!
}
type RadarWindow = ReturnType<typeof open>
const card = ({ feed }: RadarWindow, id: string) => feed.visibleCards.find((one) => one.id === id)!

beforeEach(() => {
  vi.useFakeTimers()
  for (const store of [localStorage, sessionStorage]) store.clear()
  scope = effectScope()
  sent = []
  told = []
  drafts = createDrafts()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it('lists each card in its scopes, with the files that belong to them', () => {
  const radar = open()
  const scopes = Object.keys(scopeLabels)
  const named = radar.feed.visibleCards.flatMap(({ category }) => category.split(' '))
  expect(scopes).toEqual(expect.arrayContaining(named))
  const scopesOf = (id: string) => scopes.filter((name) => (radar.setTab(name), card(radar, id)))
  expect(scopesOf('card-course-1')).toEqual(['all', 'dept-2', 'dept-6', 'proj-kuloterin', 'proj-pendro', 'edu-academy'])
  radar.setTab('a scope without cards')
  expect(radar.feed.currentScopeFiles).toMatchObject([{ badge: 'Rapor' }])
  radar.setTab('dept-2')
  const names = radar.feed.currentScopeFiles.map(({ name }) => name)
  expect(names).toEqual([...new Set(names)])
})

it('studies a course in steps until the agents can do it', () => {
  const radar = open()
  const course = card(radar, 'card-course-1')
  radar.courses.openPurchaseModal(course)
  radar.courses.approveAndStartStudy()
  expect(radar.courses.selectedCourseForPurchase).toBeNull()
  const states = [0, 1, 2].map(() => {
    radar.courses.stepStudyCourse(course)
    return [course.studyProgress, course.modules!.map(({ status }) => status[0]).join('')]
  })
  expect(states).toEqual([
    [54, 'cipp'],
    [84, 'ccip'],
    [100, 'cccc'],
  ])
  expect(course.academyStatus).toBe('completed')
  expect(radar.feed.reportItemOf(course)).toMatchObject({ singleDone: true, text: expect.stringContaining('%100') })
})

it.each([
  ['deploy', '', 'Radar Günlük Devreye Alma Raporu v1.5 maddeleri onaylandı ve icraata başlandı.'],
  ['deploy', '  Önce KuloTerin', '  Önce KuloTerin'],
  ['academy', '', 'Radar Akademi Yetenek Evrimi Raporu (2.1-AKADEMI) maddeleri onaylandı.'],
] as const)('puts the %s report to work once, with the draft “%s”', async (mode, draft, prompt) => {
  const radar = open()
  radar.report.triggerScan()
  radar.report.triggerScan()
  radar.report.openDrawer(mode)
  radar.report.currentDraft = draft
  const meanwhile = open()
  meanwhile.report.openDrawer(mode)
  expect(meanwhile.report.currentDraft).toBe(draft)
  await radar.report.startExecution()
  await radar.report.startExecution()
  expect(sent).toEqual([{ prompt, isOwn: draft !== '' }])
  const next = open()
  next.report.openDrawer(mode)
  expect([next.report.currentDraft, next.report.isReportDone]).toEqual(['', false])
})

it('names the chosen items where one was left out, and none after the report was put to work', async () => {
  const radar = open()
  radar.feed.toggleReport(card(radar, 'card-1'))
  await radar.report.startExecution()
  expect(sent[0]!.prompt).toContain('Devreye alınacak maddeler:\n- Tirun')
  expect(sent[0]!.prompt).not.toContain('HNSW')
  radar.feed.toggleReport(card(radar, 'card-1'))
  expect([card(radar, 'card-1').inReport, told.at(-1)]).toEqual([false, 'Rapor şu an icraatta ve kilitli.'])
})

it('hears the example behind what was typed, in the report where the dictation began', () => {
  const radar = open()
  radar.report.currentDraft = 'Önce bunu oku.'
  radar.report.toggleMic()
  radar.report.openDrawer('academy')
  vi.advanceTimersByTime(2500)
  expect([radar.report.currentDraft, radar.report.isRecording]).toEqual(['', false])
  expect(told.at(-1)).toBe('Sesli talimat başarıyla metne döküldü!')
  expect(localStorage.getItem('tovin_radar_prompt_draft')).toMatch(/^Önce bunu oku\. KuloTerin/)

  radar.report.toggleMic()
  radar.report.closeDrawer()
  vi.advanceTimersByTime(5000)
  expect(radar.report.currentDraft).toBe('')
})

it.each([
  ['gives way to what is said', '', /^\[Radar - YouTube\] Gömme .+ entegre et\.$/],
  ['stays where the owner has changed it', ' Ve hızlı ol.', /^🎯 \[Radar - YouTube\][^]+ Ve hızlı ol\. \[Radar/],
])('the prepared prompt of a card %s', async (_, typed, result) => {
  const radar = open()
  const { voice } = radar
  voice.openCardVoicePrompt(card(radar, 'card-1'))
  voice.activeVoicePrompt += typed
  vi.advanceTimersByTime(3000)
  expect(voice.activeVoicePrompt).toMatch(result)
  await voice.submitVoicePromptAndSend()
  expect(sent).toEqual([{ prompt: expect.stringMatching(result), isOwn: true, groupTitle: 'Radar - YouTube' }])
  expect([voice.showCardVoiceModal, voice.isVoiceRecording]).toEqual([false, false])
})

it('keeps what was typed about a card when a step back closes the window, until it is sent', async () => {
  const radar = open()
  radar.voice.openCardVoicePrompt(card(radar, 'card-1'))
  radar.voice.activeVoicePrompt = 'Önce ölç.'
  card(radar, 'card-2').microInput = 'Yalnız testte'

  const next = open()
  expect(card(next, 'card-2').microInput).toBe('Yalnız testte')
  next.feed.triggerSingle(card(next, 'card-2'))
  next.voice.openCardVoicePrompt(card(next, 'card-3'))
  expect(next.voice.activeVoicePrompt).toMatch(/^🎯/)
  next.voice.closeCardVoiceModal()
  next.voice.openCardVoicePrompt(card(next, 'card-1'))
  expect(next.voice.activeVoicePrompt).toBe('Önce ölç.')
  await next.voice.submitVoicePromptAndSend()

  const last = open()
  last.voice.openCardVoicePrompt(card(last, 'card-1'))
  expect([last.voice.activeVoicePrompt.slice(0, 2), card(last, 'card-2').microInput]).toEqual(['🎯', ''])
})

it('hears late words into the prompt of the card about which they were said', async () => {
  const first: Record<string, (event?: object) => void> = { start() {}, stop() {} }
  const speeches = [first, { ...first }]
  vi.stubGlobal('webkitSpeechRecognition', function () {
    return speeches.shift()
  })
  const radar = open()
  const { voice } = radar
  voice.openCardVoicePrompt(card(radar, 'card-1'))
  voice.closeCardVoiceModal()
  await vi.advanceTimersByTimeAsync(2000)
  voice.openCardVoicePrompt(card(radar, 'card-3'))
  first.onresult!({ results: [[{ transcript: 'Önce ölç.' }]] })
  first.onend!()
  expect(voice.activeVoicePrompt).toMatch(/^🎯/)
  voice.closeCardVoiceModal()
  voice.openCardVoicePrompt(card(radar, 'card-1'))
  expect(voice.activeVoicePrompt).toBe('Önce ölç.')
  vi.unstubAllGlobals()
})

it('keeps words that come after their prompt was sent, when the window is gone', async () => {
  const slow: Record<string, (event?: object) => void> = { start() {}, stop() {} }
  vi.stubGlobal('webkitSpeechRecognition', function () {
    return slow
  })
  const say = (words: string) => slow.onresult!({ results: [[{ transcript: words }]] })
  const leaveAfter = async (sending: Promise<void>) => {
    await vi.advanceTimersByTimeAsync(2000)
    await sending
    scope.stop()
    say('Önce ölç. Sonra kes.')
    slow.onend!()
    scope = effectScope()
    return open()
  }
  const { voice, feed } = open()
  voice.openCardVoicePrompt(feed.visibleCards[0]!)
  say('Önce ölç.')
  const next = await leaveAfter(voice.submitVoicePromptAndSend())
  next.voice.openCardVoicePrompt(next.feed.visibleCards[0]!)
  expect([sent.at(-1)!.prompt, next.voice.activeVoicePrompt]).toEqual(['Önce ölç.', 'Sonra kes.'])
  next.voice.closeCardVoiceModal()
  slow.onend!()

  next.report.toggleMic()
  say('Önce ölç.')
  const last = await leaveAfter(next.report.startExecution())
  expect([sent.at(-1)!.prompt, last.report.currentDraft]).toEqual(['Önce ölç.', 'Sonra kes.'])

  last.report.toggleMic()
  say('Bir')
  scope.stop()
  scope = effectScope()
  open().report.currentDraft += ', yazılan'
  say('Bir daha')
  expect(open().report.currentDraft, 'what was typed in the next window stays').toBe('Sonra kes. Bir, yazılan daha')
  vi.unstubAllGlobals()
})

it('remembers what was put to work when it opens again', async () => {
  vi.setSystemTime(new Date(2026, 2, 4, 9, 5))
  const radar = open()
  for (const id of ['card-3', 'card-course-3', 'card-lib-1']) {
    radar.voice.openCardVoicePrompt(card(radar, id))
    radar.voice.activeVoicePrompt = 'a'.repeat(id === 'card-3' ? 75 : 76)
    await radar.voice.submitVoicePromptAndSend()
  }
  const next = open()
  expect(card(next, 'card-3').installationInfo).toEqual({
    installed: true,
    date: '04.03.2026 09:05',
    chatTitle: 'Radar - Instagram',
    note: 'a'.repeat(75),
    isOnlyAsked: true,
  })
  expect(card(next, 'card-lib-1').installationInfo?.note).toBe(`${'a'.repeat(75)}...`)
  expect(card(next, 'card-course-3')).toMatchObject({ academyStatus: 'completed', studyProgress: 100 })
})

it('learns from outside that a card was put to work, open or closed', () => {
  const info = { installed: true, date: '01.01.2026 10:00', chatTitle: 'Elle', note: '' } as const
  createInstallations()
  window.updateTovinRadarInstallation!('card-5', info)
  const radar = open()
  expect(card(radar, 'card-5').installationInfo).toEqual(info)
  window.updateTovinRadarInstallation!('radar - youtube', info)
  window.updateTovinRadarInstallation!('yok böyle bir kart', info)
  expect(card(radar, 'card-1')).toMatchObject({ installationInfo: info, singleExecuted: true })
  expect(Object.keys(JSON.parse(localStorage.getItem('tovin_radar_installations')!))).toEqual(['card-5', 'card-1'])
})

it('goes through the media in a circle, by swipes of more than 45 pixels', () => {
  const { feed, media } = open()
  const swipe = (by: number) => {
    media.swipe.mousedown({ clientX: 100, clientY: 0, target: null } as MouseEvent)
    media.swipe.mousemove({ clientX: 100 + by, buttons: 1 } as MouseEvent)
    media.swipe.mouseup()
    return media.activeMediaIndex
  }
  const last = feed.visibleCards.length - 1
  media.openMedia(0)
  expect([swipe(45), swipe(-45), swipe(46), swipe(-46), swipe(-46)]).toEqual([0, 0, last, 0, 1])

  media.swipe.mousedown({ clientX: 100, clientY: 0, target: null } as MouseEvent)
  media.swipe.mousemove({ clientX: 300, buttons: 0 } as MouseEvent)
  media.swipe.mouseup()
  expect(media.activeMediaIndex).toBe(1)
})

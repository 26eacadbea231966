// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { allCode } from '../../../tests/support/allCode'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { createUpdating } from './inside'

const newer = { version_code: 252, version_name: '1.1.152', html_mtime: 6000 }
const reload = vi.fn()
const install = vi.fn()
const press = (event = 'pointerdown') => document.body.dispatchEvent(new Event(event, { bubbles: true }))
let nativeCode = 0

async function page(release: object = newer) {
  const net = fakeNetwork({ 'GET /api/version': () => ({ status: 200, body: release }), 'GET /': {} })
  const workspace = createWorkspace(net.network)
  await allCode()
  workspace.updates.startUpdates()
  return { ...net, ...workspace, updates: workspace.insideOf(createUpdating) }
}

function typeElsewhere(text: string) {
  const field = document.getElementById('elsewhere') as HTMLInputElement
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
}
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const stored = (key: string) => Number(localStorage.getItem(key))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  localStorage.clear()
  sessionStorage.clear()
  nativeCode = 0
  window.TovinUpdater = {
    reloadLiveWeb: reload,
    downloadAndInstall: install,
    getVersionCode: () => nativeCode,
  }
  document.head.innerHTML = `
    <meta name="tovin-build-time" content="5000">
    <meta name="tovin-version-code" content="251">
    <meta name="tovin-version-name" content="1.1.151">`
  document.body.innerHTML = '<input id="elsewhere">'
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.clearAllMocks()
})

describe('newer pages', () => {
  it('are loaded by themselves, once, while nobody does anything', async () => {
    const { updates, requests } = await page()
    await updates.checkForUpdates()
    expect(requests[0]!.query.get('lite')).toBe('1')
    expect(reload).not.toHaveBeenCalled()
    await pass(10)
    expect(reload).toHaveBeenCalledOnce()

    // The shell brought back the old pages: this release is not tried again.
    const again = await page()
    await pass(60)
    await again.updates.checkForUpdates()
    await pass(10)
    expect(reload).toHaveBeenCalledOnce()
  })

  type Page = Awaited<ReturnType<typeof page>>
  it.each<[string, (page: Page) => void, (page: Page) => void]>([
    [
      'text in the composer',
      ({ composer }) => (composer.inputPrompt.value = 'yarım'),
      ({ composer }) => (composer.inputPrompt.value = ''),
    ],
    [
      'a stored draft',
      () => localStorage.setItem('tovin_input_draft', 'yarım'),
      () => localStorage.removeItem('tovin_input_draft'),
    ],
    [
      'a field elsewhere',
      () => document.getElementById('elsewhere')!.focus(),
      () => document.getElementById('elsewhere')!.blur(),
    ],
    ['a filled form that nobody is in', () => typeElsewhere('Yarım'), () => typeElsewhere('')],
    [
      'an answer that is awaited',
      ({ running }) => running.updateRunning('c', {}),
      ({ running }) => running.endRunning('c'),
    ],
    [
      'a file that is on its way',
      ({ attachments }) => vi.spyOn(attachments, 'isUploading').mockReturnValue(true),
      ({ attachments }) => vi.mocked(attachments.isUploading).mockReturnValue(false),
    ],
    [
      'a sprint of the factory',
      ({ factory }) => (factory.isSprintRunning.value = true),
      ({ factory }) => (factory.isSprintRunning.value = false),
    ],
    [
      'an answer that is read aloud',
      ({ voice }) => (voice.ttsPlayingMsgId.value = 'a'),
      ({ voice }) => (voice.ttsPlayingMsgId.value = null),
    ],
    [
      'a window over the page',
      ({ overlays }) => vi.spyOn(overlays, 'isPageCovered').mockReturnValue(true),
      ({ overlays }) => vi.mocked(overlays.isPageCovered).mockReturnValue(false),
    ],
  ])('wait for %s', async (_, begin, end) => {
    const opened = await page()
    const { updates } = opened
    await updates.checkForUpdates()
    begin(opened)
    await pass(10)
    expect(reload).not.toHaveBeenCalled()
    expect(updates.pendingAutoUpdate.value).toBe(true)

    end(opened)
    updates.triggerPendingAutoUpdate()
    await pass(11)
    expect(reload).toHaveBeenCalledOnce()
  })

  it.each(['pointerdown', 'keydown'])('wait a minute after %s: nothing tells of a tick in a form', async (event) => {
    const { updates } = await page()
    press(event)
    await updates.checkForUpdates()
    await pass(59)
    expect(reload).not.toHaveBeenCalled()
    await updates.checkForUpdates()
    press(event)
    await pass(11)
    expect(reload).not.toHaveBeenCalled()
    await pass(60)
    await updates.checkForUpdates()
    await pass(10)
    expect(reload).toHaveBeenCalledOnce()
  })

  it.each([502, 503, 504, 0])('wait for a server that starts anew (%i), and for no other', async (status) => {
    const { updates, routes, toast } = await page()
    if (status) routes['GET /'] = { status }
    else delete routes['GET /']
    await updates.checkForUpdates()
    await pass(10)
    updates.openUpdateModalManual()
    await pass(1)
    expect(toast.updateGuideToast.value).toContain('yanıt vermiyor')
    expect(reload).not.toHaveBeenCalled()

    routes['GET /'] = { status: 405 }
    await updates.checkForUpdates()
    await pass(10)
    expect(reload).toHaveBeenCalledOnce()
  })

  it('stay away from a device that remembers nothing: they would be loaded for ever', async () => {
    const full = {
      getItem: () => null,
      removeItem: () => {},
      setItem: () => {
        throw new Error('QuotaExceededError')
      },
    }
    vi.stubGlobal('localStorage', full)
    vi.stubGlobal('sessionStorage', full)
    const { updates } = await page()
    await updates.checkForUpdates()
    await pass(60)
    expect(reload).not.toHaveBeenCalled()
    updates.applyUpdateNow(true)
    await pass(0)
    expect(reload).toHaveBeenCalledOnce()
  })

  it('are loaded on demand in the middle of an answer, but not into a recording', async () => {
    const { updates, voice, turns, toast } = await page()
    turns.showTurn()
    const isRecording = vi.spyOn(voice, 'isVoiceRecordingOrProcessingNow').mockReturnValue(true)
    updates.openUpdateModalManual()
    expect(reload).not.toHaveBeenCalled()
    expect(toast.updateGuideToast.value).toContain('🎙️ Sesli istem kaydı')
    isRecording.mockReturnValue(false)
    updates.openUpdateModalManual()
    await pass(0)
    expect(reload).toHaveBeenCalledOnce()
  })
})

describe('a newer Android package', () => {
  beforeEach(() => (nativeCode = 240))

  it('is installed when the countdown ends, and tells when that takes too long', async () => {
    const { updates } = await page()
    await updates.checkForUpdates()
    expect([updates.showUpdateModal.value, updates.updateCountdown.value]).toEqual([true, 15])
    await pass(14.9)
    expect(install).not.toHaveBeenCalled()
    await pass(0.2)
    expect(install).toHaveBeenCalledWith(expect.stringMatching(/\/tovin\.apk\?v=\d+$/))
    await pass(7)
    expect(updates.downloadStuckWarning.value).toBe(true)
    window.onTovinUpdateProgress!(11)
    expect(updates.downloadStuckWarning.value).toBe(false)
    window.onTovinUpdateComplete!()
    expect([updates.showUpdateModal.value, updates.isDownloadingUpdate.value]).toEqual([false, false])
  })

  it('leaves the screen when somebody begins to write, and comes back later', async () => {
    const { updates, composer } = await page()
    await updates.checkForUpdates()
    await pass(3)
    composer.inputPrompt.value = 'bir şey'
    await pass(1)
    expect([updates.showUpdateModal.value, updates.pendingAutoUpdate.value]).toEqual([false, true])
    composer.inputPrompt.value = ''
    updates.triggerPendingAutoUpdate()
    await pass(1)
    expect(updates.showUpdateModal.value).toBe(true)
  })

  it.each([
    ['closed', 'closeUpdateModal', 2],
    ['refused for today', 'cancelUpdateCountdown', 24],
    ['cancelled', 'cancelDownload', 6],
  ] as const)('is put off when %s', async (_, refuse, hours) => {
    const { updates } = await page()
    await updates.checkForUpdates()
    updates[refuse]()
    expect(stored('tovin_update_postponed_until') - Date.now()).toBe(hours * 3_600_000)
    await pass(20)
    await updates.checkForUpdates(false)
    expect([updates.showUpdateModal.value, updates.updateAvailable.value]).toEqual([false, true])
    expect(install).not.toHaveBeenCalled()
  })
})

it('a failed check leaves everything as it was', async () => {
  const { updates, routes } = await page()
  await updates.checkForUpdates()
  const known = updates.updateInfo.value
  delete routes['GET /api/version']
  await updates.checkForUpdates()
  expect(updates.updateInfo.value).toBe(known)
  expect(updates.updateAvailable.value).toBe(true)
})

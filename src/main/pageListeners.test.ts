// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { allCode } from '../../tests/support/allCode'
import { fakeNetwork } from '../../tests/support/fakeNetwork'
import { createWorkspace } from './createWorkspace'
import { listenToPage } from './pageListeners'

async function page() {
  const net = fakeNetwork({ 'GET /api/conversations': { conversations: [] } })
  const workspace = createWorkspace(net.network)
  listenToPage(workspace)
  await allCode()
  return { ...net, ...workspace }
}

beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}))
afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

describe('Escape', () => {
  const press = () => window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))

  it('closes what lies on top, and ends what is written or spoken only on its own screen', async () => {
    const { composer, overlays, screens, users, radar, voice } = await page()
    const ends = [
      vi.spyOn(voice, 'cancelVoiceRecording'),
      vi.spyOn(voice, 'cancelVoiceProcessing'),
      vi.spyOn(composer, 'cancelEditQueuedPrompt').mockReturnValue(),
    ]
    const ended = () => ends.map(({ mock }) => mock.calls.length)
    composer.editingQueuedMessage.value = { id: 'waiting', sender: 'user', text: 'Bunu yap' }
    for (const cell of [radar.showRadarModal, users.showSkillsModal])
      overlays.addLayer({ isOpen: () => cell.value, close: () => (cell.value = false), level: 400 })
    for (const cell of [voice.isVoiceRecording, voice.isVoiceProcessing, radar.showRadarModal, users.showSkillsModal])
      cell.value = true
    press()
    expect([users.showSkillsModal.value, radar.showRadarModal.value]).toEqual([false, true])
    press()
    expect(radar.showRadarModal.value).toBe(false)
    screens.switchMainScreen('cockpit')
    press()
    expect(ended()).toEqual([0, 0, 0])
    screens.switchMainScreen('chat')
    press()
    expect(ended()).toEqual([1, 1, 1])
  })
})

it.each([
  ['https://baska.example/x', true, 1],
  ['https://baska.example/x', false, 0],
  ['/api/uploads/a.pdf', true, 0],
])('a link to %s leaves for the phone’s browser (in a shell: %s): %i times', async (href, isInShell, times) => {
  await page()
  vi.stubGlobal('TovinUpdater', isInShell ? { openExternalUrl: () => {} } : undefined)
  window.openExternalWebUrl = vi.fn(() => false)
  const link = Object.assign(document.createElement('a'), { href, target: '_blank', innerHTML: '<b>Aç</b>' })
  document.body.append(link)
  link.firstElementChild!.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }))
  expect(window.openExternalWebUrl).toHaveBeenCalledTimes(times)
})

it('the page asks for the news when it is looked at again, but opens nothing while a notice does', async () => {
  const { notices, sent } = await page()
  const lists = () => sent('GET /api/conversations').length
  notices.isFocusingNotificationTarget.value = true
  document.dispatchEvent(new Event('visibilitychange'))
  expect(lists()).toBe(0)
  notices.isFocusingNotificationTarget.value = false
  document.dispatchEvent(new Event('visibilitychange'))
  expect(lists()).toBe(1)
  await vi.waitFor(() => expect(sent('GET /api/version')).toHaveLength(2))
})

// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { openLearningApp } from '../../../../tests/support/openLearningApp'
import { INITIAL_QUESTIONS } from '../content/questions/bank'

const HASH_KEY = 'tovin_yorun_installed_apk_hash'
const bridge = { getVersionCode: vi.fn(() => '12'), downloadAndInstallApk: vi.fn(), syncNow: vi.fn() }

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  vi.useFakeTimers()
  vi.clearAllMocks()
  vi.stubGlobal('TovinYorunBridge', bridge)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

function openWith(manifest: object) {
  const page = openLearningApp({ 'GET /api/yorun/curriculum': {} })
  const serve = (next: object) => (page.routes['GET /api/yorun/version'] = { ok: true, apk_version_code: 12, ...next })
  serve(manifest)
  return { ...page, serve, check: () => page.app.updates.checkSmartAutoUpdate() }
}

describe('the package', () => {
  it.each([
    ['a newer one', { apk_version_code: 13 }, 'a', true],
    ['another build of the same version', { apk_hash: 'b' }, 'a', true],
    ['the same one', { apk_hash: 'a' }, 'a', false],
    ['one that was never noted before', { apk_hash: 'b' }, '', false],
  ])('%s', async (_, manifest, installed, isFetched) => {
    localStorage.setItem(HASH_KEY, installed)
    const { app, check } = openWith(manifest)
    await check()
    expect(bridge.downloadAndInstallApk).toHaveBeenCalledTimes(isFetched ? 1 : 0)
    expect(app.state.apkUpdating).toBe(isFetched)
  })

  it('is tried again after an hour when its download fails, and not taken as installed', async () => {
    localStorage.setItem(HASH_KEY, 'a')
    const { app, check } = openWith({ apk_hash: 'b' })
    await check()
    app.updates.reportApkProgress(-1, 'Disk dolu')
    expect(app.updates.banner.text).toBe('⚠️ APK Güncelleme Hatası: Disk dolu')
    expect(localStorage.getItem(HASH_KEY)).toBe('a')
    await check()
    expect(bridge.downloadAndInstallApk).toHaveBeenCalledTimes(1)
    vi.advanceTimersByTime(3_600_000)
    await check()
    expect(bridge.downloadAndInstallApk).toHaveBeenCalledTimes(2)
  })
})

it('takes a new page once nobody writes or presses anything and the server is back, and brings the child back to her question', async () => {
  const { app, serve, check, routes } = openWith({ ui_hash: '1' })
  await check()
  app.navigation.selectChapter('hist-ch3', 'practice')
  app.navigation.goToQuestionIndex(2)
  serve({ ui_hash: '2' })
  app.parent.isWriting.question = true
  await check()
  vi.advanceTimersByTime(600)
  expect(bridge.syncNow).not.toHaveBeenCalled()
  app.parent.isWriting.question = false
  document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  await check()
  vi.advanceTimersByTime(60_000)
  expect(bridge.syncNow).not.toHaveBeenCalled()
  await Promise.all([check(), check()])
  await vi.advanceTimersByTimeAsync(10_000)
  expect([bridge.syncNow.mock.calls.length, app.updates.banner.isShown]).toEqual([0, false])
  routes['GET /'] = {}
  await vi.advanceTimersByTimeAsync(2000)
  expect([bridge.syncNow.mock.calls.length, app.updates.banner.isShown]).toEqual([1, true])

  const later = openLearningApp()
  later.app.signIn.loadSavedAuthSession()
  expect([later.app.state.studentTab, later.shownId()]).toEqual(['practice', 'q-ch3-03'])
  expect(sessionStorage.getItem('tovin_yorun_ota_state')).toBeNull()
})

it('brings the child back to a question that comes only with the server’s', async () => {
  const behindOurs = INITIAL_QUESTIONS.filter((one) => one.chapter_id === 'hist-ch1').length
  const kept = { activeChapterId: 'hist-ch1', studentTab: 'practice', activeQuestionIndex: behindOurs }
  const questions = [{ id: 'q-new', chapter_id: 'hist-ch1' }]
  const open = () => {
    sessionStorage.setItem('tovin_yorun_ota_state', JSON.stringify(kept))
    const page = openLearningApp({ 'GET /api/yorun/curriculum': { questions } })
    page.app.signIn.loadSavedAuthSession()
    page.app.settle()
    return page
  }
  const waiting = open()
  expect(waiting.shownId()).toBe('q-ch1-01')
  await waiting.app.store.syncFromServer()
  expect(waiting.shownId()).toBe('q-new')

  const goneOn = open()
  goneOn.answer(true)
  await goneOn.app.store.syncFromServer()
  expect(goneOn.shownId()).toBe('q-ch1-01')
})

it('fetches the lessons again when they have changed', async () => {
  const { serve, check, sent } = openWith({ ui_hash: '1', data_hash: '1' })
  await check()
  serve({ ui_hash: '1', data_hash: '2' })
  await check()
  await check()
  expect(sent('GET /api/yorun/curriculum')).toHaveLength(2)
})

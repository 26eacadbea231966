// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { allCode } from '../../../tests/support/allCode'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'

const LAST_SCREEN = 'tovin_last_active_screen'

function page(lastScreen?: string) {
  localStorage.clear()
  if (lastScreen) localStorage.setItem(LAST_SCREEN, lastScreen)
  const net = fakeNetwork({ 'GET /api/*': {} })
  return { ...net, screens: createWorkspace(net.network).screens }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  [undefined, 'chat'],
  ['radar', 'radar'],
  ['quota', 'subscriptions'],
  ['metro', 'floorplan'],
  ['factory', 'floorplan'],
  ['constructor', 'chat'],
])('begins with the screen of last time: %s', (stored, shown) => {
  expect(page(stored).screens.activeMainScreen.value).toBe(shown)
})

it('goes to a screen, remembers it and reads what it shows', async () => {
  const { screens, requests } = page()
  await allCode()
  screens.switchMainScreen('quota')
  expect(screens.activeScreenIndex.value).toBe(6)
  expect(localStorage.getItem(LAST_SCREEN)).toBe('subscriptions')
  expect(requests.map(({ path }) => path)).toEqual([
    '/api/accounts/google',
    '/api/accounts/abacus',
    '/api/accounts/deepseek',
  ])
  screens.switchMainScreen('quota')
  expect(requests).toHaveLength(6)
  screens.switchMainScreen('nowhere')
  expect(localStorage.getItem(LAST_SCREEN)).toBe('chat')
})

it('lets the light swell for a moment, anew with each choice', () => {
  const { screens } = page()
  screens.switchMainScreen('crm')
  vi.advanceTimersByTime(300)
  screens.switchMainScreen('tasks')
  vi.advanceTimersByTime(300)
  expect(screens.isBubbleEngulfing.value).toBe(true)
  vi.advanceTimersByTime(50)
  expect(screens.isBubbleEngulfing.value).toBe(false)
})

it.each([
  ['a tap that trembles', [[4, 3]], 0, 'crm'],
  ['a drag', [[-30, 4]], -30, 'chat'],
  ['a drag beyond the end', [[-200, 0]], -65.5, 'chat'],
  [
    'a finger that went down first',
    [
      [3, -9],
      [-60, -12],
    ],
    0,
    'crm',
  ],
])('tells %s from the others', (_what, moves, offset, shown) => {
  const { screens } = page()
  const touch = ([x, y]: number[]) =>
    ({ touches: [{ clientX: 100 + x!, clientY: 20 + y! }], cancelable: false }) as unknown as TouchEvent
  vi.stubGlobal('innerWidth', 390)
  screens.onTopNavTouchStart(touch([0, 0]))
  for (const move of moves) screens.onTopNavTouchMove(touch(move))
  screens.onTopNavTouchEnd()
  expect(screens.topNavScrollX.value).toBe(offset)
  screens.onTopNavItemClick('crm')
  expect(screens.activeMainScreen.value).toBe(shown)
  vi.advanceTimersByTime(260)
  screens.onTopNavItemClick('crm')
  expect(screens.activeMainScreen.value).toBe('crm')
})

import type { Page } from '@playwright/test'

type Place = [x: number, y: number]

/** Fingers on a real touch screen: each call says where all of them are now. */
export async function fingersOn(page: Page) {
  const session = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', places: Place[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: places.map(([x, y], id) => ({ x, y, id })) })
  return {
    press: (...places: Place[]) => send('touchStart', places),
    move: (...places: Place[]) => send('touchMove', places),
    lift: (...left: Place[]) => send('touchEnd', left),
    /** Several at once follow each other as quickly as a double tap, also on a busy machine. */
    tap: (place: Place) => Promise.all([send('touchStart', [place]), send('touchEnd', [])]),
  }
}

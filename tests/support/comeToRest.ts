import type { Locator } from '@playwright/test'

/** How long, and for how many pictures of the screen, nothing may move. */
const QUIET_MS = 450
const QUIET_FRAMES = 15

/** Waits until an element has neither scrolled nor been moved for a while. A busy machine only makes it longer. */
export const comeToRest = (place: Locator) =>
  place.evaluate(
    (element, [quietMs, quietFrames]) =>
      new Promise<void>((resolve) => {
        let [seen, since, frames] = ['', 0, 0]
        const look = (now: number) => {
          const { x, y, height } = element.getBoundingClientRect()
          const state = [element.scrollTop, element.scrollLeft, x, y, height].join()
          if (state !== seen) [seen, since, frames] = [state, now, 0]
          if (frames++ >= quietFrames! && now - since >= quietMs!) resolve()
          else requestAnimationFrame(look)
        }
        requestAnimationFrame(look)
      }),
    [QUIET_MS, QUIET_FRAMES],
  )

/** Presses as a person does, who has seen where it stands: right after a list has moved, nothing in it may be pressed. */
export async function press(control: Locator) {
  await comeToRest(control)
  await control.click()
}

/** Its second half comes once the first one has had its effect. */
export async function slowDoubleClick(target: Locator, hasEffect: () => Promise<void>) {
  await comeToRest(target)
  await target.click()
  await hasEffect()
  await target.page().mouse.down({ clickCount: 2 })
  await target.page().mouse.up({ clickCount: 2 })
}

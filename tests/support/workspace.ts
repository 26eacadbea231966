import type { Page } from '@playwright/test'
import type { Features } from '../../src/workspace.ts'

type Operations<Feature> = {
  [Name in keyof Feature]: Feature[Name] extends (...args: infer Args) => unknown ? Args : never
}

/** Does on the page what a click on something would do that a test does not want to build first. */
export const call = <Room extends keyof Features, Name extends keyof Features[Room] & string>(
  page: Page,
  room: Room,
  name: Name,
  ...args: Operations<Features[Room]>[Name]
) =>
  page.evaluate(
    ([feature, operation, values]) => {
      const { provides } = (document.querySelector('#app') as any).__vue_app__._context
      const key = Object.getOwnPropertySymbols(provides).find(({ description }) => description === 'workspace')!
      void provides[key][feature][operation](...values)
    },
    [room, name, args] as const,
  )

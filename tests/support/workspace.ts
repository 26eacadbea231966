import type { Page } from '@playwright/test'
import type { Features, WorkspaceView } from '../../src/workspace.ts'

type Operations<Feature> = {
  [Name in keyof Feature]: Feature[Name] extends (...args: infer Args) => unknown ? Args : never
}

const workspaceOf = (page: Page) =>
  page.evaluateHandle(() => {
    const { provides } = (document.querySelector('#app') as any).__vue_app__._context
    const key = Object.getOwnPropertySymbols(provides).find(({ description }) => description === 'workspace')!
    return provides[key] as object
  })

/** Looks into the page: tells what its workspace holds. The function runs there, and knows nothing of the test. */
export const lookInto = async <Found>(page: Page, read: (workspace: WorkspaceView) => Found) =>
  (await workspaceOf(page)).evaluate(read as (workspace: unknown) => Found)

export const openIdOf = (page: Page) => lookInto(page, ({ conversations }) => conversations.activeConversationId!)

/** Does on the page what a click on something would do that a test does not want to build first. */
export const call = async <Room extends keyof Features, Name extends keyof Features[Room] & string>(
  page: Page,
  room: Room,
  name: Name,
  ...args: Operations<Features[Room]>[Name]
) =>
  (await workspaceOf(page)).evaluate(
    (workspace, [feature, operation, values]) => void (workspace as any)[feature][operation](...values),
    [room, name, args] as const,
  )

import { expect, it } from 'vitest'
import { withProgress } from './department'

it.each([
  [[100, 45, 0], { totalSteps: 3, completedSteps: 1, inProgressSteps: 1, notStartedSteps: 1, completionPct: 48 }],
  [[], { completedSteps: 0, completionPct: 0 }],
])('sums up a department whose steps are at %j percent', (steps, sums) => {
  expect(withProgress({ setupSteps: steps.map((progress) => ({ progress })) })).toMatchObject(sums)
})

import type { Workspace } from '@/workspace'
import { createAgentDrawer } from './agents/createAgentDrawer'
import { createFloorPlan } from './floorPlan/createFloorPlan'
import { createMetroMap } from './metro/createMetroMap'
import { createRecurringJobs } from './recurring/createRecurringJobs'
import { createBench } from './runs/createBench'
import { createRuns } from './runs/createRuns'
import { createWorkflowLibrary } from './workflows/createWorkflowLibrary'

/**
 * The whole office. No screen of ours draws it: the framed company map and outside scripts find its stations and
 * workflows on the page, by the names that its rooms give them there.
 */
export const createRooms = ({ insideOf }: Pick<Workspace, 'insideOf'>) => ({
  floorPlan: insideOf(createFloorPlan),
  metroMap: insideOf(createMetroMap),
  workflows: insideOf(createWorkflowLibrary),
  agents: insideOf(createAgentDrawer),
  recurringJobs: insideOf(createRecurringJobs),
  runs: insideOf(createRuns),
  bench: insideOf(createBench),
})

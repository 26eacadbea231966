import { ref } from 'vue'
import { vi } from 'vitest'
import { createTovinFloorModule } from '../../src/features/floor/floor'
import { createInsides, type Workspace } from '../../src/workspace'

/** A workspace with no more than the office needs. */
export function createOffice(): Workspace {
  const workspace = {
    floor: createTovinFloorModule(),
    projects: { selectedProject: ref(null), projectsList: ref([]) },
    composer: { preparePrompt: vi.fn(async () => {}) },
  } as unknown as Workspace
  workspace.insideOf = createInsides(workspace)
  return workspace
}

/** What was handed over to the chat last. */
export const preparedPrompt = ({ composer }: Workspace) => vi.mocked(composer.preparePrompt).mock.lastCall?.[0]

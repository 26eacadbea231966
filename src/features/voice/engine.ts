import type { Workspace } from '@/workspace'
import { createDelivering } from './delivering'
import type { DraftCardRoom } from './draftCard'
import type { createDraftKeeping } from './draftKeeping'
import { createPlaceholders } from './placeholders'
import { createRecording } from './recording'
import type { RequestIds } from './requestIds'
import { createRequests } from './requests'
import type { Signs } from './signs'

interface Places {
  ids: RequestIds
  card: DraftCardRoom
  keeping: ReturnType<typeof createDraftKeeping>
  signs: Signs
}

export type Engine = ReturnType<typeof createEngine>

/** From the microphone to words where they belong. The page fetches all of this before somebody can speak. */
export function createEngine(workspace: Workspace, { ids, card, keeping, signs }: Places) {
  const recording = createRecording(workspace, signs, card.draftOrigin)
  const placeholders = createPlaceholders(workspace)
  const deliver = createDelivering(workspace, { card, keeping, placeholders })
  return {
    ...recording.offered,
    ...createRequests(workspace, { ids, card, recording, placeholders, deliver, signs }),
  }
}

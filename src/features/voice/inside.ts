import type { Workspace } from '@/workspace'
import { createDelivering } from './transcribing/delivering'
import type { DraftCardRoom } from './draft/draftCard'
import type { createDraftKeeping } from './draft/draftKeeping'
import { createPlaceholders } from './transcribing/placeholders'
import { createRecording } from './recording/recording'
import type { RequestIds } from './transcribing/requestIds'
import { createRequests } from './transcribing/requests'
import type { RecordingState } from './recording/recordingState'

interface Places {
  ids: RequestIds
  card: DraftCardRoom
  keeping: ReturnType<typeof createDraftKeeping>
  recordingState: RecordingState
}

export type Engine = ReturnType<typeof createEngine>

/** From the microphone to words where they belong. The page fetches all of this before somebody can speak. */
export function createEngine(workspace: Workspace, { ids, card, keeping, recordingState }: Places) {
  const recording = createRecording(workspace, recordingState, card.draftOrigin)
  const placeholders = createPlaceholders(workspace)
  const deliver = createDelivering(workspace, { card, keeping, placeholders })
  return {
    ...recording.offered,
    ...createRequests(workspace, { ids, card, recording, placeholders, deliver, recordingState }),
  }
}

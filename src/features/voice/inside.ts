import { createDelivering, type DeliveringNeighbours } from './transcribing/delivering'
import type { DraftCardRoom } from './draft/draftCard'
import type { createDraftKeeping } from './draft/draftKeeping'
import { createPlaceholders, type PlaceholderNeighbours } from './transcribing/placeholders'
import { createRecording, type RecordingNeighbours } from './recording/recording'
import type { RequestIds } from './transcribing/requestIds'
import { createRequests, type RequestNeighbours } from './transcribing/requests'
import type { RecordingState } from './recording/recordingState'

interface Places {
  ids: RequestIds
  card: DraftCardRoom
  keeping: ReturnType<typeof createDraftKeeping>
  recordingState: RecordingState
}

/** Whom its parts speak to. */
export type EngineNeighbours = RecordingNeighbours & PlaceholderNeighbours & DeliveringNeighbours & RequestNeighbours

export type Engine = ReturnType<typeof createEngine>

/** From the microphone to words where they belong. The page fetches all of this before somebody can speak. */
export function createEngine(workspace: EngineNeighbours, { ids, card, keeping, recordingState }: Places) {
  const recording = createRecording(workspace, recordingState, card.offered.voiceDraftOrigin)
  const placeholders = createPlaceholders(workspace)
  const deliver = createDelivering(workspace, { card, keeping, placeholders })
  return {
    ...recording.offered,
    ...createRequests(workspace, { ids, card, recording, placeholders, deliver, recordingState }),
  }
}

import type { Origin } from '../transcribing/origin'
import type { DraftCardRoom, Heard } from './draftCard'

/** Opens the card with a new text. On an open card, and for a refinement, it is the next version. */
export function showDraft(
  { offered, show }: DraftCardRoom,
  text: string,
  { convId, convTitle, projId, subId }: Origin,
  heard: Heard,
  { isRefined = false, seconds = 0 } = {},
) {
  const { voiceDraftCardOpen, voiceDraftHistory, voiceDraftIndex } = offered
  const isNext = isRefined || voiceDraftCardOpen.value
  const versions = isNext ? voiceDraftHistory.value.slice(0, voiceDraftIndex.value + 1) : []
  show({
    open: true,
    prompt: text,
    history: [...versions, text],
    index: versions.length,
    durationSec: seconds,
    originConvId: convId || null,
    originConvTitle: convTitle,
    originProjectId: projId,
    originSubprojectId: subId,
    updatedAt: Date.now(),
    heard,
  })
}

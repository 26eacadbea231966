import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import type { Voice } from './contract'
import { createDelivering } from './delivering'
import { createDraftCard } from './draftCard'
import { createDraftKeeping } from './draftKeeping'
import { createDraftSending } from './draftSending'
import { createPlaceholders } from './placeholders'
import { createReadAloud } from './readAloud'
import { createRecording } from './recording'
import { createRequestIds } from './requestIds'
import { createRequests } from './requests'

const ASK_FOR_MICROPHONE_AFTER_MS = 1200

export function createTovinVoiceEngineModule(workspace: Workspace): Voice {
  const ids = createRequestIds()
  const card = createDraftCard(workspace)
  const keeping = createDraftKeeping(workspace, card, ids)
  const recording = createRecording(workspace, card.draftOrigin)
  const placeholders = createPlaceholders(workspace)
  const readAloud = createReadAloud(workspace)
  const deliver = createDelivering(workspace, { card, keeping, placeholders })

  function startVoice() {
    readAloud.startReadAloud()
    // The phone's question comes better now than in the middle of a thought.
    setTimeout(() => {
      const mustAsk = shell.offers('ensureMicrophonePermission') && !shell.call('hasMicrophonePermission', [])
      if (mustAsk) shell.run('ensureMicrophonePermission', [])
    }, ASK_FOR_MICROPHONE_AFTER_MS)
  }

  return {
    startVoice,
    ...recording.offered,
    ...createRequests(workspace, { ids, card, recording, placeholders, deliver }),
    ...card.offered,
    ...createDraftSending(workspace, card),
    ...keeping.offered,
    ...readAloud.offered,
  }
}

import { later } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { Transcript } from './contract'
import { createRendering } from './markdown/rendering'
import { createMessageWindow } from './messageWindow'
import { createLiveAction } from './tools/liveAction'

type Neighbours = Pick<
  Workspace,
  | 'access'
  | 'conversations'
  | 'documents'
  | 'lightbox'
  | 'queue'
  | 'reading'
  | 'running'
  | 'server'
  | 'shares'
  | 'toast'
  | 'turns'
  | 'voice'
>

export function createTovinTranscriptModule(workspace: Neighbours): Transcript {
  const holdToSend = later(async () => (await import('./holdToSend/holdToSend')).createHoldToSend(workspace))
  return {
    ...createMessageWindow(workspace),
    ...createRendering(workspace),
    ...createLiveAction(workspace),
    startHoldToSend: async () => (await holdToSend()).startHoldToSend(),
  }
}

import type { Workspace } from '@/workspace'
import { createProseClicks } from './clicks/proseClicks'
import type { Transcript } from './contract'
import { createHoldToSend } from './holdToSend/holdToSend'
import { createLiveAction } from './liveAction'
import { createRendering } from './markdown/rendering'
import { createMessageWindow } from './messageWindow'

export function createTovinTranscriptModule(workspace: Omit<Workspace, 'start'>): Transcript {
  return {
    ...createMessageWindow(workspace),
    ...createRendering(),
    ...createLiveAction(workspace),
    ...createProseClicks(workspace),
    ...createHoldToSend(workspace),
  }
}

import { notYet } from '@/platform/notYet'
import type { Shares } from './contract'

/** Nothing can be shared into the page yet. */
export function createTovinSharesModule(): Shares {
  return {
    consumeWebShareBatchIfPresent: async () => {},
    processIncomingShareEvents: async () => {},
    transferPromptToTovinProject: notYet('transferPromptToTovinProject'),
  }
}

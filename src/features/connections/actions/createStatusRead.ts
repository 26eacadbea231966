import { computed } from 'vue'
import { createReading } from '@/platform/requests/reading'
import type { Workspace } from '@/workspace'

/** A browser keeps only six requests to a server open: slow services would hold up the chat. */
const LIMIT_MS = 10_000

/** As long as no reading has come through, nobody knows whether a service is linked. */
export type Knowledge = 'awaited' | 'missed' | 'known'

/**
 * What the server knows of a service. A reading that fails, or takes too long, leaves what stands; the section shows
 * `status`, and its frame calls `read` and shows `knowledge` while there is no status.
 */
export function createStatusRead<Status extends object>(
  { server }: Pick<Workspace, 'server'>,
  address: string,
  {
    apply,
    complaint = `${address}:`,
  }: {
    /** Where somebody else keeps what was read. */
    apply?: (status: Status) => unknown
    /** How the console tells that no answer came. */
    complaint?: string
  } = {},
) {
  const reading = createReading(() => server.get<Status>(address, { signal: AbortSignal.timeout(LIMIT_MS) }))

  async function read() {
    const reply = await reading.read()
    if (reply?.status === 0) console.warn(complaint, 'yanıt gelmedi')
    if (reply?.ok && reply.body) apply?.(reply.body)
  }

  const knowledge = computed((): Knowledge => {
    if (reading.answer.value) return 'known'
    return reading.hasFailed.value ? 'missed' : 'awaited'
  })

  return {
    status: reading.answer,
    knowledge,
    isReading: reading.isReading,
    hasFailed: reading.hasFailed,
    read,
    /** For what came with the answer to an order: it is newer than every reading that is still on its way. */
    apply(told: Status) {
      reading.apply(told)
      apply?.(told)
    },
  }
}

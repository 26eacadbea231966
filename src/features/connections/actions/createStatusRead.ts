import { computed, type Ref } from 'vue'
import { createReading } from '@/platform/requests/reading'
import type { Workspace } from '@/workspace'

/** A browser keeps only six requests to a server open: slow services would hold up the chat. */
const LIMIT_MS = 10_000

/** Reads how a service stands. As long as no reading has come through, nobody knows whether it is linked. */
export type StatusRead = (() => Promise<void>) & {
  isUnknown: Ref<boolean>
  /** Nothing has come yet, no failure either. */
  isAwaited: Ref<boolean>
}

/**
 * What the server knows of a service. A reading that fails, or takes too long, leaves what stands; the section shows
 * `status` and calls `read` through its frame.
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

  const read = async () => {
    const reply = await reading.read()
    if (reply?.status === 0) console.warn(complaint, 'yanıt gelmedi')
    if (reply?.ok && reply.body) apply?.(reply.body)
  }
  read.isUnknown = computed(() => reading.hasFailed.value && !reading.answer.value)
  read.isAwaited = computed(() => !reading.hasFailed.value && !reading.answer.value)

  return {
    status: reading.answer,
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

import { ref, shallowRef, type Ref, type ShallowRef } from 'vue'
import type { Reply } from '../server'

export interface Reading<Args extends unknown[], Body> {
  /** What the newest answer brought; null until there is one. */
  answer: ShallowRef<Body | null>
  /** An answer is awaited. */
  isReading: Ref<boolean>
  /** The newest question found no answer: what stands may be old. */
  hasFailed: Ref<boolean>
  /** Asks, and answers with the reply; null when something newer has overtaken it. */
  read(...args: Args): Promise<Reply<Body> | null>
  /** What has come another way, as with the reply to a change, is newer than every answer still on its way. */
  apply(body: Body): void
}

/**
 * Something that is read from the server again and again: a list, what a search finds. Only the newest answer counts.
 * One that was overtaken or refused leaves what stands.
 */
export function createReading<Args extends unknown[], Body>(
  ask: (...args: Args) => Promise<Reply<Body>>,
): Reading<Args, Body> {
  const answer: Reading<Args, Body>['answer'] = shallowRef(null)
  const isReading = ref(false)
  const hasFailed = ref(false)
  let newest = 0

  async function read(...args: Args) {
    const question = ++newest
    isReading.value = true
    const reply = await ask(...args)
    if (question !== newest) return null
    isReading.value = false
    hasFailed.value = !reply.ok || reply.body === null
    if (!hasFailed.value) answer.value = reply.body
    return reply
  }

  function apply(body: Body) {
    newest++
    isReading.value = hasFailed.value = false
    answer.value = body
  }

  return { answer, isReading, hasFailed, read, apply }
}

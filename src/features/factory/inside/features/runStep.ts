import { isAway, isUnanswered } from '@/platform/requests/failures'
import { inTime, WORK_MS } from '@/platform/requests/patience'
import type { Server } from '@/platform/server'
import type { FactoryFeature } from '@/wire/factory'
import type { FeatureReply } from './featureReply'

const LOOK_AGAIN_MS = 1000
/** It may be the step itself that ends the server. */
const MOST_TRIES = 5

export const askForStep = (server: Server, { id }: FactoryFeature, code: string): Promise<FeatureReply> =>
  server.post('/api/factory/feature-run-step', { feature_id: id, step_code: code }, inTime(WORK_MS))

/**
 * Runs a step to its end, however often the line breaks on the way. It may be at work then, or done: the server is asked
 * how it stands, and has to run it again only where it waits.
 */
export async function runToEnd(
  server: Server,
  feature: FactoryFeature,
  code: string,
  tellHeldUp: () => void,
): Promise<FeatureReply> {
  for (let attempt = 1; ; attempt++) {
    const reply = await askForStep(server, feature, code)
    if (!isUnanswered(reply) || attempt === MOST_TRIES) return reply
    tellHeldUp()
    const now = await atRest(server, feature, code)
    if (now && statusOf(now, code) === 'passed')
      return { ok: true, status: 200, body: { ok: true, feature: now }, detail: '' }
  }
}

/** The feature as soon as the server can be reached and no longer works on the step. */
async function atRest(server: Server, { id, project_id }: FactoryFeature, code: string) {
  const path = `/api/factory/features?project_id=${encodeURIComponent(project_id)}`
  for (;;) {
    await new Promise((resolve) => setTimeout(resolve, LOOK_AGAIN_MS))
    const reply = await server.get<{ features?: FactoryFeature[] }>(path, inTime())
    const feature = reply.body?.features?.find((one) => one.id === id)
    if (!isAway(reply) && statusOf(feature, code) !== 'running') return feature
  }
}

const statusOf = (feature: FactoryFeature | undefined, code: string) =>
  feature?.steps?.find((step) => step.code === code)?.status

import type { Reply } from '@/platform/server'
import type { FactoryFeature } from '@/wire/factory'

/** How the server answers whatever is done with a feature. */
export type FeatureReply = Reply<{ ok?: boolean; feature?: FactoryFeature }>

/** The feature as it is now; nothing where the server has refused. Without a readable answer the console says so. */
export function featureIn({ body, status }: FeatureReply, failure: string) {
  if (!body) console.warn(failure, status || 'yanıt gelmedi')
  return body?.ok === true ? body.feature : undefined
}

import { localStore } from '@/platform/storage'

/** Ids that outlive the page; the oldest are forgotten. */
function rememberedIds(key: string, kept: number) {
  const stored = localStore.readJson(key)
  const ids = new Set<unknown>(Array.isArray(stored) ? stored : [])
  return {
    has: (id: string) => ids.has(id),
    add(id: string) {
      if (!id) return
      ids.add(id)
      localStore.writeJson(key, [...ids].slice(-kept))
    },
  }
}

/** A transcript comes up to three times, and may come after its speaker has given it up. */
export const createRequestIds = () => ({
  handled: rememberedIds('tovin_handled_voice_reqs', 60),
  cancelled: rememberedIds('tovin_cancelled_voice_reqs', 50),
})

export type RequestIds = ReturnType<typeof createRequestIds>

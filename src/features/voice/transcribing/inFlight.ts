import type { Ref } from 'vue'
import { keptFiles } from '@/platform/files/keptFiles'
import { locks } from '@/platform/locks'
import { localStore } from '@/platform/storage'
import type { Speech, VoiceRequest, VoiceRequestMeta } from './request'

const newestKey = 'tovin_in_flight_voice_request'
const recordings = keptFiles<Speech>('tovin_recordings')
const lockOf = ({ meta }: Speech) => `tovin_${meta.requestId}`

/** The conversation in which its words run at once. Where the sound was lost, none may ever come. */
const targetOf = ({ meta, sound }: Speech) =>
  sound && meta.tookThemAlong && meta.directSendMode === 'send' ? meta.originConvId : null

/** The recordings that have no words yet. Should the page end before they come, the next one finds them here. */
export function createInFlight(isVoiceProcessing: Ref<boolean>) {
  const requests = new Map<string, VoiceRequest>()
  const all = () => [...requests.values()]

  function open(speech: Speech, holdsComposer: boolean): VoiceRequest {
    const request = { ...speech, holdsComposer, left: null, hasPlace: false, lost: [], abort: new AbortController() }
    requests.set(speech.meta.requestId, request)
    // Another tab must not take up what this one works on.
    const isForgotten = new Promise((resolve) =>
      request.abort.signal.addEventListener('abort', () => resolve(recordings.forget(speech.meta.requestId))),
    )
    void navigator.locks?.request(lockOf(speech), () => isForgotten)
    showProcessing()
    return request
  }

  function close(request: VoiceRequest) {
    requests.delete(request.meta.requestId)
    request.abort.abort()
    rememberNewest()
    showProcessing()
  }

  const showProcessing = () => (isVoiceProcessing.value = all().some(({ holdsComposer }) => holdsComposer))

  function keep({ meta, sound, hint, existingDraft }: VoiceRequest) {
    const plain: VoiceRequestMeta = JSON.parse(JSON.stringify(meta))
    void recordings.keep(meta.requestId, { meta: plain, sound, hint, existingDraft })
    rememberNewest()
  }

  /** For browsers that keep no files: the server may still know the words. */
  function rememberNewest() {
    const newest = all().at(-1)
    if (newest) localStore.writeJson(newestKey, newest.meta)
    else localStore.remove(newestKey)
  }

  async function stored(): Promise<Speech[]> {
    const kept = await recordings.all()
    const newest = localStore.readJson<VoiceRequestMeta>(newestKey)
    const isKept = kept.some(({ meta }) => meta.requestId === newest?.requestId)
    if (newest?.requestId && !isKept) kept.push({ meta: newest, sound: null, hint: '', existingDraft: '' })
    return kept.filter((speech) => !isOpen(speech))
  }

  /** What an earlier page has left behind. It is for one tab. */
  async function takeUp(resume: (speech: Speech) => void) {
    const tabs = await locks()
    const take = (name: string) =>
      tabs.request(name, { ifAvailable: true }, async (lock) => {
        // The tab that held it a moment ago may have ended it.
        const left = lock && (await stored()).find((speech) => lockOf(speech) === name)
        if (left) resume(left)
      })
    await Promise.all((await stored()).map(lockOf).map(take))
  }

  const isOpen = ({ meta }: Speech) => requests.has(meta.requestId)

  /** An afterthought is short: it would overtake what it belongs to. In the queue, each has its place. */
  async function waitForEarlier(request: VoiceRequest) {
    const target = targetOf(request)
    const earlier = all().slice(0, all().indexOf(request))
    const before = target && earlier.findLast((one) => targetOf(one) === target)
    if (before) await new Promise((resolve) => before.abort.signal.addEventListener('abort', resolve))
  }

  return {
    all,
    waitForEarlier,
    open,
    close,
    keep,
    isOpen,
    takeUp,
    find: (requestId: string) => requests.get(requestId),
    /** The one that its speaker means by stopping: the composer shows that it waits for it. */
    newest: () => all().findLast(({ holdsComposer }) => holdsComposer) ?? all().at(-1),
    isSoundUnderWay: () => all().some(({ holdsComposer, sound }) => holdsComposer || sound),
  }
}

import type { Ref } from 'vue'
import { keptFiles } from '@/platform/files/keptFiles'
import { localStore } from '@/platform/storage'
import type { Speech, VoiceRequest, VoiceRequestMeta } from './request'

const newestKey = 'tovin_in_flight_voice_request'
const recordings = keptFiles<Speech>('tovin_recordings')
const lockOf = ({ meta }: Speech) => `tovin_${meta.requestId}`

/** The recordings that have no words yet. Should the page end before they come, the next one finds them here. */
export function createInFlight(isVoiceProcessing: Ref<boolean>) {
  const requests = new Map<string, VoiceRequest>()
  const all = () => [...requests.values()]

  function open(speech: Speech, holdsComposer: boolean): VoiceRequest {
    const request = { ...speech, holdsComposer, left: null, hasPlace: false, lost: [], abort: new AbortController() }
    requests.set(speech.meta.requestId, request)
    // Another tab must not take up what this one works on.
    const isClosed = new Promise((resolve) => request.abort.signal.addEventListener('abort', resolve))
    void navigator.locks?.request(lockOf(speech), () => isClosed)
    showProcessing()
    return request
  }

  function close(request: VoiceRequest) {
    const { requestId } = request.meta
    requests.delete(requestId)
    request.abort.abort()
    void recordings.forget(requestId)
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

  /** What an earlier page has left behind. */
  async function leftBehind(): Promise<Speech[]> {
    const kept = await recordings.all()
    const newest = localStore.readJson<VoiceRequestMeta>(newestKey)
    const isKept = kept.some(({ meta }) => meta.requestId === newest?.requestId)
    if (newest?.requestId && !isKept) kept.push({ meta: newest, sound: null, hint: '', existingDraft: '' })
    const { held = [] } = (await navigator.locks?.query()) ?? {}
    return kept.filter((speech) => !isOpen(speech) && !held.some(({ name }) => name === lockOf(speech)))
  }

  const isOpen = ({ meta }: Speech) => requests.has(meta.requestId)

  return {
    all,
    open,
    close,
    keep,
    isOpen,
    leftBehind,
    find: (requestId: string) => requests.get(requestId),
    /** The one that its speaker means by stopping: the composer shows that it waits for it. */
    newest: () => all().findLast(({ holdsComposer }) => holdsComposer) ?? all().at(-1),
    isSoundUnderWay: () => all().some(({ holdsComposer, sound }) => holdsComposer || sound),
  }
}

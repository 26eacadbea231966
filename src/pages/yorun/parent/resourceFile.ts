import { safeHref } from '@/platform/addresses'
import type { StudyResource } from '../content/records'
import { API_BASE, linked } from '../platform/ownServer'
import type { TitledPicture } from '../pictures/lightbox'
import type { LearningAppState } from '../state'

/** Where a document lies, and where to look when it is not there. */
export function resourceFile(state: LearningAppState, resource: StudyResource): TitledPicture & { isPicture: boolean } {
  const { url = '', title_tr, title_gr, verified_status } = resource
  const address = url.startsWith('http') ? url : API_BASE + url
  const name = url.split(/[?#]/)[0]!.split('/').at(-1) ?? ''
  return {
    src: linked(state, safeHref(address) ?? ''),
    fallback: linked(state, `${API_BASE}/api/yorun/uploads/${name}`),
    tr: title_tr,
    gr: title_gr || verified_status,
    isPicture: !/\.(pdf|zip)$/i.test(name),
  }
}

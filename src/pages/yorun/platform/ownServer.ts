import { ownOrigin, pathPrefix } from '@/platform/addresses'
import { withLinkToken } from '@/platform/server'
import type { LearningAppState } from '../state'

/** Empty on the served page; a page that was opened from the tablet's disk names its server. */
export const API_BASE = pathPrefix()

export const CARD_IMG_PREFIX = `${API_BASE}/yorun/cards/`

/** The server's address as somebody outside this page needs it. */
export const serverOrigin = () => ownOrigin()

/**
 * The address of a sound or a picture, which bring no headers. The served page's cookie opens them; from the disk there
 * is none, so the address itself says who asks.
 */
export const linked = ({ deviceId, deviceToken }: LearningAppState, address: string) =>
  API_BASE ? withLinkToken(address, { id: deviceId, token: deviceToken }) : address

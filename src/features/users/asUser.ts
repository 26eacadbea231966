import { inTime } from '@/platform/requests/patience'
import { userHeaders } from '@/platform/server'

/** For requests that need more than an approved device: they say who is signed in. */
export const asUser = () => ({ headers: userHeaders(), ...inTime() })

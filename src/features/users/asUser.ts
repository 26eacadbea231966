import { inTime } from '@/platform/requests/patience'
import { userHeaders } from '@/platform/server'

/** How those calls are made that ask who is in front of the device. */
export const asUser = () => ({ headers: userHeaders(), ...inTime() })

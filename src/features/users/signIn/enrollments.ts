import { localStore } from '@/platform/storage'

const KEY = 'tovin_biometric_enrollments'

/** Somebody whom this device knows by finger or face. */
export interface BiometricEnrollment {
  username: string
  displayName: string
  /** Of the key that the device made, or of the shell's own prompt: "native_biometric_" and the name. */
  credId: string
  /** Epoch milliseconds. */
  enrolledAt: number
  /** The sign-in that a finger opens again; empty when there is none. */
  token: string
}

export type Enrollments = Record<string, BiometricEnrollment>

export const writeEnrollments = (enrollments: Enrollments) => localStore.writeJson(KEY, enrollments)

/** By lower-case user name. Older pages kept the PIN beside them: it leaves the device here. */
export function readEnrollments(): Enrollments {
  const stored = localStore.readJson<Record<string, BiometricEnrollment & { pin?: string }>>(KEY)
  if (!stored || typeof stored !== 'object') return {}
  const entries = Object.entries(stored).filter(([, entry]) => entry && typeof entry === 'object')
  const enrollments = Object.fromEntries(entries.map(([name, { pin: _pin, ...entry }]) => [name, entry]))
  if (entries.some(([, entry]) => 'pin' in entry)) writeEnrollments(enrollments)
  return enrollments
}

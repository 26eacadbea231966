import type { ComputedRef, Reactive, Ref } from 'vue'
import type { DetectedDevice } from '@/platform/device'

export type DeviceStatus = 'loading' | 'register' | 'pending' | 'approved' | 'rejected'

/** Whether this device may enter: it asks once, waits for the owner, and opens the workspace when admitted. */
export interface Access {
  deviceStatus: Ref<DeviceStatus>
  /** The start screen has stood long enough not to flash. */
  isAppReady: Ref<boolean>
  deviceId: Ref<string>
  deviceToken: Ref<string>
  deviceName: Ref<string>
  /** The copy of the name that the settings edit. */
  customDeviceName: Ref<string>
  isMaster: Ref<boolean>
  /** The request was not answered within a day. */
  isDeviceExpired: Ref<boolean>
  /** The form stands there only because the server could not be asked about this device. */
  isServerSilent: Ref<boolean>
  deviceLocationInfo: Ref<string>
  registrationForm: Reactive<{ name: string; description: string }>
  isSubmittingRegistration: Ref<boolean>
  /** Why the last request for access did not arrive; empty otherwise. */
  requestFailure: Ref<string>
  isRegistrationValid: ComputedRef<boolean>
  /** The page runs inside the Android shell. */
  isNativeApp: ComputedRef<boolean>
  clientDetectedInfo: ComputedRef<DetectedDevice>
  /** Asks the server about the stored device pair; decides the first screen. */
  initAuth(): Promise<void>
  submitAccessRequest(): Promise<void>
  /** Asks every 3 seconds until the owner has decided. */
  pollStatus(): void
  /** The server has refused the line: it may have shut this device out. What was written stays for a new approval. */
  leaveIfShutOut(): Promise<void>
  /** Back to the form, with everything kept. */
  editAccessRequest(): void
  /** Forgets the device pair and goes back to the form. */
  resetDeviceId(): void
}

import type { ComputedRef, Ref } from 'vue'

export interface UserAccount {
  id: string
  username: string
  display_name?: string
  avatar?: string
  role?: 'master' | 'parent' | 'student' | 'user'
  allowed_projects?: string[]
  /** Rights in the learning app, and in the main one. */
  yorun_permissions?: { tovin_modules?: string[] }
}

/** A device that has asked for access. */
export interface Device {
  id: string
  name?: string
  status?: 'pending' | 'approved' | 'rejected'
}

/** Something that the agents on the server know how to do. */
export interface Skill {
  name: string
  title?: string
  description?: string
}

export type UsersTab = 'users' | 'devices' | 'permissions' | 'security'

/** Who uses this workspace, on which devices, and whether the page is locked. */
export interface Users {
  /** The page asks who is in front of it. */
  appLockRequired: Ref<boolean>
  /** The lock covers the workspace. */
  isAppSessionLocked: Ref<boolean>
  currentUserAccount: Ref<UserAccount>
  /** This device can tell its owner by face or finger. */
  isDeviceBiometricSupported: Ref<boolean>
  detectDeviceBiometricSupport(): Promise<void>
  /** The name in the sign-in form. */
  userLoginUsername: Ref<string>
  isUserBiometricEnrolled(username?: string): boolean
  loginWithBiometric(username: string): Promise<void>
  isBiometricAuthenticating: Ref<boolean>
  cancelBiometricAuth(): void
  usersList: Ref<UserAccount[]>
  /** Everybody's accounts or, where the server refuses those, what anyone may see of them. */
  fetchUsersList(): Promise<void>
  devicesList: Ref<Device[]>
  /** Devices that wait for approval. */
  pendingCount: ComputedRef<number>
  fetchDevices(): Promise<void>
  /** Draws the map of all devices where the settings show one. */
  initAllDevicesMap?(): void
  skillsList: Ref<Skill[]>
  fetchSkills(): Promise<void>
  showUsersModal: Ref<boolean>
  showDevicesModal: Ref<boolean>
  showSkillsModal: Ref<boolean>
  /** Opens the settings where accounts, devices or rights are kept; "security" is among the general ones. */
  openUsersModalFromMenu(tab?: UsersTab): void
}

import type { ComputedRef, Ref } from 'vue'
import type { YorunRights } from './roles/records'

export interface UserAccount {
  id: string
  /** Lower case; what one signs in with. */
  username: string
  display_name?: string
  avatar?: string
  /** Says only that a PIN is set: the server never sends one. */
  pin?: string
  role?: 'master' | 'parent' | 'student' | 'user'
  status?: string
  email?: string
  /** "*" stands for all. */
  allowed_projects?: string[]
  /** Rights in the learning app, and in the main one. */
  yorun_permissions?: YorunRights & { tovin_modules?: string[] }
  custom_permissions?: { tovin_modules?: string[]; extra_projects?: string[]; denied_projects?: string[] }
  /** What the user is in a project: "yorun" knows "ebeveyn" and "öğrenci". */
  project_roles?: Record<string, string>
  project_features?: Record<string, string[]>
  /** Comes with a sign-in only. */
  token?: string
}

/** A device that has asked for access. Times are epoch seconds. */
export interface Device {
  id: string
  name?: string
  status?: 'pending' | 'approved' | 'rejected' | (string & {})
  /** "master" marks the owner's own. */
  role?: string
  platform?: string
  browser?: string
  /** Why it asked for access. */
  description?: string
  location?: string
  city?: string
  country?: string
  isp?: string
  ip?: string
  last_ip?: string
  /** 0 where no place is known. */
  latitude?: number
  longitude?: number
  last_seen?: number
  requested_at?: number
  created_at?: number
  screen?: string
  timezone?: string
  language?: string
  user_id?: string
  user_username?: string
  allowed_projects?: string[]
  yorun_role?: string
  /** Counts where the device itself does not say it. */
  metadata?: Partial<Pick<Device, 'user_id' | 'user_username' | 'allowed_projects' | 'yorun_role'>>
}

/** Where a device was when it called. */
export interface DeviceLocation {
  id?: string | number
  device_id: string
  latitude?: number
  longitude?: number
  accuracy?: number
  source?: string
  ip?: string
  city?: string
  country?: string
  isp?: string
  created_at?: number
}

/** Something that the agents on the server know how to do. */
export interface Skill {
  name: string
  title?: string
  description?: string
  icon?: string
  /** "workspace", "builtin", or another word for what belongs to the user everywhere. */
  scope?: string
  all_scopes?: string[]
  scope_label?: string
  /** The instructions, as the agents read them. */
  content?: string
  skill_md_path?: string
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

import type { ComputedRef, Ref } from 'vue'
import type { ProjectCatalogEntry, ServerRole, YorunRights } from './roles/records'
import type { Enrollments } from './signIn/enrollments'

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

/** What the server says about people; anyone may see the profiles. */
export interface UserLists {
  users?: UserAccount[]
  profiles?: UserAccount[]
  roles?: ServerRole[]
  projects_catalog?: ProjectCatalogEntry[]
}

/** Who uses this workspace, on which devices, and whether the page is locked. */
export interface Users {
  /** The page asks who is in front of it when it is opened. */
  appLockRequired: Ref<boolean>
  /** The lock covers the workspace. */
  isAppSessionLocked: Ref<boolean>
  /** Whose page this is, from its first moment to its last. When somebody else signs in, another one begins. */
  pageOwner: UserAccount
  /** Nobody else has signed in at the device since, in none of its tabs. */
  isOwnPage(): boolean
  /** His sign-in: all that the page asks is asked in his name, also when somebody else has signed in since. */
  userToken(): string
  /** After a sign-in that this page has not heard of. */
  lookWhoIsHere(): void
  /** Asks the server, also who he is where this device does not know. */
  lockUnlessSignedIn(): Promise<void>
  /** Its owner has just signed in on the page before. */
  greeting: string | null
  /** Whoever signed in last may administer. */
  isAdminAuthenticated: Ref<boolean>
  /** Covers the workspace at once, until somebody signs in. */
  lockAdminSession(): void
  currentUserAccount: Ref<UserAccount>
  /** This device can tell its owner by face or finger. */
  isDeviceBiometricSupported: Ref<boolean>
  /** The name in the sign-in form. */
  userLoginUsername: Ref<string>
  userLoginError: Ref<string>
  /** The settings offer to sign in. */
  isSignInOffered: Ref<boolean>
  /** Whom this device knows by face or finger. */
  biometricEnrolledMap: Ref<Enrollments>
  isUserBiometricEnrolled(username?: string): boolean
  loginWithBiometric(username?: string): Promise<void>
  isBiometricAuthenticating: Ref<boolean>
  /** Asks at the lock for face or finger where that was used last, else for the password. */
  offerSignIn(): Promise<void>
  cancelBiometricAuth(): void

  usersList: Ref<UserAccount[]>
  /** Also until they have been read for the first time. */
  isLoadingUsers: Ref<boolean>
  /** Everybody's accounts or, where the server refuses those, what anyone may see of them. */
  fetchUsersList(): Promise<void>
  /** For the reply to a change that was asked for at the given moment. Reads the lists where it brings none. */
  applyUserLists(reply: UserLists | null, askedAt: number): Promise<void>
  /** The roles that the server named last, and when it was asked for them. */
  serverRoles: Ref<{ roles: ServerRole[]; askedAt: number } | null>
  /** The projects that it named; none until then. */
  serverProjects: Ref<ProjectCatalogEntry[]>
  /** Grows each time: tells whether a question went out before or after a change. */
  moment(): number

  devicesList: Ref<Device[]>
  /** When the list on show was asked for. */
  devicesAskedAt: Ref<number>
  /** Devices that wait for approval. */
  pendingCount: ComputedRef<number>
  fetchDevices(): Promise<void>
  /** Shows where a device has been; for the markers of the map of all devices. */
  selectDeviceForMapById(id: string): void

  skillsList: Ref<Skill[]>
  skillsLoading: Ref<boolean>
  fetchSkills(): Promise<void>

  showDevicesModal: Ref<boolean>
  showSkillsModal: Ref<boolean>
  /** Whose devices are on show. */
  userDevicesModalTarget: Ref<UserAccount | null>
  /** Opens the settings where accounts, devices or rights are kept; "security" is among the general ones. */
  openUsersModalFromMenu(tab?: UsersTab): void
}

import { ref } from 'vue'
import { failureText, type FailureWords } from '@/platform/requests/failures'
import { inTime } from '@/platform/requests/patience'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Device, UserLists } from './contract'

const CHANGED_AT = 'tovin_users_changed'

type SaveFailure = Pick<Exclude<FailureWords, string>, 'before' | 'unanswered'>

type Neighbours = Pick<Workspace, 'access' | 'server' | 'toast' | 'users'>

/**
 * Reads who there is, and on which devices. An answer may be overtaken by a change that was made while it was on its
 * way; what is older than what stands is left out.
 */
export function createLists({ access, server, toast, users }: Neighbours) {
  const { devicesAskedAt, devicesList, isLoadingUsers, moment } = users
  const { serverProjects, serverRoles, usersList } = users
  /** The list of users tells all of each account, and not only what anyone may see of it. */
  const areRightsKnown = ref(false)
  /** Why there is no list of devices; empty when it was read. */
  const devicesFailure = ref('')
  let newestQuestion = 0
  let takenAt = 0
  // Each change is saved with all that stands beside it: another tab would bring back what was changed here.
  addEventListener('storage', ({ key }) => key === CHANGED_AT && void fetchUsersList())

  function apply({ users: accounts, profiles, roles, projects_catalog }: UserLists, askedAt: number) {
    const list = accounts ?? profiles
    if (Array.isArray(list)) {
      areRightsKnown.value = list === accounts
      usersList.value = list
    }
    if (Array.isArray(roles) && roles.length) serverRoles.value = { roles, askedAt }
    if (Array.isArray(projects_catalog) && projects_catalog.length) serverProjects.value = projects_catalog
  }

  /** What anyone may see. It takes the place of the accounts only where those are refused: after a failure they hold. */
  async function readProfiles(status: number): Promise<UserLists | null> {
    if (status === 0) console.warn('Kullanıcı listesi alınamadı:', 'yanıt gelmedi')
    const isRefused = status === 401 || status === 403
    if (status === 0 || (areRightsKnown.value && !isRefused)) return null
    const { ok, body } = await server.get<UserLists>('/api/auth/public-profiles', { anonymous: true, ...inTime() })
    return ok ? body : null
  }

  /** Answers what the server said about the accounts. */
  async function readAccounts() {
    const askedAt = (newestQuestion = moment())
    isLoadingUsers.value = true
    const reply = await server.get<UserLists>('/api/auth/users', inTime())
    const lists = reply.ok ? reply.body : await readProfiles(reply.status)
    if (askedAt === newestQuestion) isLoadingUsers.value = false
    if (lists && askedAt >= takenAt) {
      takenAt = askedAt
      apply(lists, askedAt)
    }
    return reply
  }

  const fetchUsersList = async () => void (await readAccounts())

  /**
   * For whoever saves an account or a role: all its rights are written, and guessed or old ones would replace those that
   * it has. Where they cannot be read, it says so in the words for a save that fails.
   */
  async function learnRights(failed: SaveFailure = { before: '⚠️ Kaydedilemedi: ' }): Promise<boolean> {
    const reply = await readAccounts()
    const isRead = reply.ok && areRightsKnown.value
    if (!isRead) toast.showGuideToast(failureText(reply, { ...failed, otherwise: 'Yetkiler okunamadı.' }))
    return isRead
  }

  async function applyUserLists(reply: UserLists | null, askedAt: number) {
    localStore.write(CHANGED_AT, String(Date.now()))
    // Two changes may be answered in the wrong order: only a new question tells then what holds.
    if (!Array.isArray(reply?.users) || askedAt < takenAt) return fetchUsersList()
    takenAt = moment()
    apply(reply, askedAt)
  }

  async function fetchDevices() {
    if (access.deviceStatus.value !== 'approved') return
    const askedAt = moment()
    // Another device than the owner's own is answered when an administrator is signed in.
    const reply = await server.get<{ devices?: Device[] }>('/api/devices', inTime())
    const { ok, status, body } = reply
    devicesFailure.value = ok && body ? '' : failureText(reply, 'Sunucu hatası')
    if (!body || status >= 500 || askedAt < devicesAskedAt.value) return
    devicesAskedAt.value = askedAt
    devicesList.value = body.devices ?? []
  }

  return { areRightsKnown, fetchUsersList, applyUserLists, learnRights, fetchDevices, devicesFailure }
}

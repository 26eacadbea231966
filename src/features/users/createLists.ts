import { inTime } from '@/platform/requests/patience'
import type { Workspace } from '@/workspace'
import { asUser } from './asUser'
import type { Device, UserLists } from './contract'

/**
 * Reads who there is, and on which devices. An answer may be overtaken by a change that was made while it was on its
 * way; what is older than what stands is left out.
 */
export function createLists({ access, server, users }: Workspace) {
  const { devicesAskedAt, devicesList, isLoadingUsers, moment, serverProjects, serverRoles, usersList } = users
  let newestQuestion = 0
  let takenAt = 0

  function take({ users: accounts, profiles, roles, projects_catalog }: UserLists, askedAt: number) {
    const list = accounts ?? profiles
    if (Array.isArray(list)) usersList.value = list
    if (Array.isArray(roles) && roles.length) serverRoles.value = { roles, askedAt }
    if (Array.isArray(projects_catalog) && projects_catalog.length) serverProjects.value = projects_catalog
  }

  async function readLists(): Promise<UserLists | null> {
    const reply = await server.get<UserLists>('/api/auth/users', asUser())
    if (reply.ok) return reply.body
    if (reply.status === 0) {
      console.warn('Kullanıcı listesi alınamadı:', 'yanıt gelmedi')
      return null
    }
    const { ok, body } = await server.get<UserLists>('/api/auth/public-profiles', { anonymous: true, ...inTime() })
    return ok ? body : null
  }

  async function fetchUsersList() {
    const askedAt = (newestQuestion = moment())
    isLoadingUsers.value = true
    const lists = await readLists()
    if (askedAt === newestQuestion) isLoadingUsers.value = false
    if (!lists || askedAt < takenAt) return
    takenAt = askedAt
    take(lists, askedAt)
  }

  async function takeUserLists(reply: UserLists | null, askedAt: number) {
    // Two changes may be answered in the wrong order: only a new question tells then what holds.
    if (!Array.isArray(reply?.users) || askedAt < takenAt) return fetchUsersList()
    takenAt = moment()
    take(reply, askedAt)
  }

  async function fetchDevices() {
    if (access.deviceStatus.value !== 'approved') return
    const askedAt = moment()
    // Another device than the owner's own is answered when an administrator is signed in.
    const { status, body } = await server.get<{ devices?: Device[] }>('/api/devices', asUser())
    if (!body || status >= 500 || askedAt < devicesAskedAt.value) return
    devicesAskedAt.value = askedAt
    devicesList.value = body.devices ?? []
  }

  return { fetchUsersList, takeUserLists, fetchDevices }
}

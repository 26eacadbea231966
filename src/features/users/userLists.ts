import { ref, shallowRef } from 'vue'
import { userHeaders } from '@/platform/server'
import type { Workspace } from '@/workspace'
import type { UserAccount, UserLists, Users } from './contract'

type Neighbours = Pick<Workspace, 'server'>

/**
 * The accounts, and what comes with them: roles and projects. An answer may be overtaken by a change that was made
 * while it was on its way; what is older than what stands is left out.
 */
export function createUserLists(workspace: Neighbours) {
  const usersList = ref<UserAccount[]>([])
  const isLoadingUsers = ref(false)
  const serverRoles: Users['serverRoles'] = shallowRef(null)
  const serverProjects: Users['serverProjects'] = shallowRef([])
  let moments = 0
  let newestQuestion = 0
  let takenAt = 0
  const moment = () => ++moments

  function take({ users, profiles, roles, projects_catalog }: UserLists, askedAt: number) {
    const list = users ?? profiles
    if (Array.isArray(list)) usersList.value = list
    if (Array.isArray(roles) && roles.length) serverRoles.value = { roles, askedAt }
    if (Array.isArray(projects_catalog) && projects_catalog.length) serverProjects.value = projects_catalog
  }

  async function readLists(): Promise<UserLists | null> {
    const { server } = workspace
    const reply = await server.get<UserLists>('/api/auth/users', { headers: userHeaders() })
    if (reply.ok) return reply.body
    if (reply.status === 0) {
      console.warn('Kullanıcı listesi alınamadı:', 'yanıt gelmedi')
      return null
    }
    const { ok, body } = await server.get<UserLists>('/api/auth/public-profiles', { anonymous: true })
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

  return { usersList, isLoadingUsers, fetchUsersList, takeUserLists, serverRoles, serverProjects, moment }
}

import type { FastifyRequest } from 'fastify'
import type { ScrollState } from '../../src/wire/conversations.ts'
import type { UserAccount } from '../../src/features/users/contract.ts'
import { getUserTovinModules } from '../../src/features/users/rights.ts'
import { tovinModulesCatalog } from '../../src/features/users/roles/catalog.ts'
import { type Api, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { mayUse } from './accounts.ts'

/** Changes below these addresses belong to a module. What stands there anybody may read: the page starts with it. */
const modules: Record<string, string[]> = {
  connections_skills: [
    '/api/accounts/',
    '/api/comms/',
    '/api/connections/',
    '/api/domains/',
    '/api/email/',
    '/api/erp/',
    '/api/instagram/',
    '/api/skills/',
    '/api/viber/pair',
    '/api/viber/unpair',
  ],
  duvivoz: ['/api/repo-lab'],
  chat: [
    '/api/chat/cancel',
    '/api/chat/prompt',
    '/api/chat/queue',
    '/api/chat/resume',
    '/api/chat/send',
    '/api/voice/transcribe',
  ],
}

/** By these names requests say what they are about, wherever it stands in them. */
interface Named {
  project_id?: unknown
  conversation_id?: unknown
  target_conversation_id?: unknown
  conversation_ids?: unknown
}

/** What is not told to everybody alike. */
interface Personal {
  /** Whose devices ring. Others see it where they look. */
  asked_by?: string
  scroll_state?: Partial<ScrollState>
}

/** What runs and has run, as events and answers tell it. */
interface Work {
  tasks?: Record<string, Named>
  last_finished?: Named & Personal
  recent_finished?: (Named & Personal)[]
}

/** Whoever asks about all projects is told of his own. */
const everywhere = 'all'

const nobody = { role: 'user', allowed_projects: [] as string[] } as UserAccount

/** What the user who is signed in at a device may do there. A device at which nobody is may do all. */
export function createRights({
  accounts,
  conversations,
  deviceFacts,
  devices,
  signIns,
}: Pick<Company, 'accounts' | 'conversations' | 'deviceFacts' | 'devices' | 'signIns'>) {
  /** Most requests don't say who it is: whoever has signed in last. Closing his account opens nothing. */
  function userAt(deviceId: string, signedIn?: UserAccount): UserAccount | undefined {
    const id = deviceFacts.get(deviceId).workspace_user
    const user = signedIn ?? (id ? accounts.get(id) : undefined)
    if (user?.status === 'active') return user
    return id && !devices.isMaster(deviceId) ? nobody : undefined
  }
  const userOf = (request: FastifyRequest) => userAt(request.device.device_id, signIns.userOf(request))

  function mayKnow(user: UserAccount | undefined, named: Named): boolean {
    if (!user || user.role === 'master') return true
    const { conversation_id, target_conversation_id, conversation_ids } = named
    const places = [conversation_id, target_conversation_id, conversation_ids].flat()
    const projects = places.map((id) => typeof id === 'string' && conversations.projectOf(id))
    const isForbidden = (project: unknown) =>
      typeof project === 'string' && !['', everywhere].includes(project) && !mayUse(user, project)
    return ![named.project_id, ...projects].some(isForbidden)
  }

  /** Refuses what is about a project that the user may not open. */
  function requireProjects(request: FastifyRequest, named: Named) {
    if (!mayKnow(userOf(request), named)) throw new Refusal(403, 'Bu projeye erişim yetkiniz yok.')
  }

  const mayOpen = (request: FastifyRequest, project_id: string) => mayKnow(userOf(request), { project_id })

  const known = <One extends Named>(request: FastifyRequest, list: One[]) =>
    list.filter((one) => mayKnow(userOf(request), one))

  /** What a device is told: nothing of the projects that its user may not open. */
  function toldAt<News extends Named & Personal & Work>(deviceId: string, news: News): News | undefined {
    const user = userAt(deviceId)
    if (!mayKnow(user, news)) return undefined
    const { tasks, last_finished, recent_finished } = news
    if (!tasks) return addressedTo(deviceId, news)
    const isKnown = (one: Named) => mayKnow(user, one)
    const tell = <One extends Named & Personal>(one: One) => (isKnown(one) ? [addressedTo(deviceId, one)] : [])
    return {
      ...news,
      tasks: Object.fromEntries(Object.entries(tasks).filter(([, task]) => isKnown(task))),
      last_finished: last_finished && tell(last_finished)[0],
      recent_finished: recent_finished?.flatMap(tell),
    }
  }

  function addressedTo<News extends Personal>(deviceId: string, news: News): News {
    const { asked_by, scroll_state } = news
    if (asked_by !== undefined) {
      const suppress_tovin_notification = asked_by !== deviceFacts.personAt(deviceId) || undefined
      return { ...news, asked_by: undefined, suppress_tovin_notification }
    }
    // With the id of a device, somebody else could ask for access in its name.
    const isFromElsewhere = scroll_state?.device_id && scroll_state.device_id !== deviceId
    return isFromElsewhere ? { ...news, scroll_state: { ...scroll_state, device_id: undefined } } : news
  }

  function requireModule(request: FastifyRequest, id: string) {
    const user = userOf(request)
    if (!user || getUserTovinModules(user).includes(id)) return
    const name = tovinModulesCatalog.find((module) => module.id === id)?.name
    throw new Refusal(403, `Bunun için "${name}" yetkisi gerekir.`)
  }

  return { mayOpen, requireProjects, requireModule, known, toldAt }
}

export type Rights = ReturnType<typeof createRights>

/** Asks for the rights that a request needs beside an admitted device. */
export function guardRights(app: Api, { factory, queue, rights }: Company) {
  app.addHook('preHandler', async (request) => {
    const { config, url = '' } = request.routeOptions
    if (request.is404 || config.open) return
    const { id, project } = request.params as { id?: string; project?: string }
    rights.requireProjects(request, request.query as Named)
    rights.requireProjects(request, Object(request.body))
    const { feature_id } = Object(request.body) as { feature_id?: string }
    if (feature_id) rights.requireProjects(request, factory.features.find(feature_id))
    if (url.startsWith('/api/conversations/:')) rights.requireProjects(request, { conversation_id: id })
    if (url.startsWith('/api/chat/queue/item/:')) rights.requireProjects(request, queue.find(id!) ?? {})
    if (url.startsWith('/api/projects/:')) rights.requireProjects(request, { project_id: id ?? project })
    if (request.method === 'GET') return
    // A project that does not exist yet is named by no right but the one to all.
    if (url === '/api/projects') rights.requireProjects(request, { project_id: '*' })
    for (const [module, addresses] of Object.entries(modules))
      if (addresses.some((address) => url.startsWith(address))) rights.requireModule(request, module)
  })
}

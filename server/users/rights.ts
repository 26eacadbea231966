import type { FastifyRequest } from 'fastify'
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
}

/** By these names requests say what they are about, wherever it stands in them. */
interface Named {
  project_id?: unknown
  conversation_id?: unknown
  target_conversation_id?: unknown
  conversation_ids?: unknown
}

const nobody = { role: 'user', allowed_projects: [] as string[] } as UserAccount

/** What the user who is signed in at a device may do there. A device at which nobody is may do all. */
export function createRights({
  accounts,
  conversations,
  deviceFacts,
  signIns,
}: Pick<Company, 'accounts' | 'conversations' | 'deviceFacts' | 'signIns'>) {
  /** Most requests don't say who it is: whoever has signed in last. Closing his account opens nothing. */
  function userAt(request: FastifyRequest): UserAccount | undefined {
    const id = deviceFacts.get(request.device.device_id).workspace_user
    const user = signIns.userOf(request) ?? (id ? accounts.get(id) : undefined)
    if (user?.status === 'active') return user
    return id && !request.device.is_master ? nobody : undefined
  }

  /** Refuses what is about a project that the user may not open. */
  function requireProjects(request: FastifyRequest, named: Named) {
    const user = userAt(request)
    if (!user || user.role === 'master') return
    const { conversation_id, target_conversation_id, conversation_ids } = named
    const places = [conversation_id, target_conversation_id, conversation_ids].flat()
    const projects = places.map((id) => typeof id === 'string' && conversations.find(id)?.project_id)
    const isForbidden = (project: unknown) => typeof project === 'string' && project && !mayUse(user, project)
    if ([named.project_id, ...projects].some(isForbidden)) throw new Refusal(403, 'Bu projeye erişim yetkiniz yok.')
  }

  function requireModule(request: FastifyRequest, id: string) {
    const user = userAt(request)
    if (!user || getUserTovinModules(user).includes(id)) return
    const name = tovinModulesCatalog.find((module) => module.id === id)?.name
    throw new Refusal(403, `Bunun için "${name}" yetkisi gerekir.`)
  }

  return { requireProjects, requireModule }
}

export type Rights = ReturnType<typeof createRights>

/** Asks for the rights that a request needs beside an admitted device. */
export function guardRights(app: Api, { rights }: Company) {
  app.addHook('preHandler', async (request) => {
    const { config, url = '' } = request.routeOptions
    if (request.is404 || config.open) return
    const { id, project } = request.params as { id?: string; project?: string }
    rights.requireProjects(request, request.query as Named)
    rights.requireProjects(request, (request.body ?? {}) as Named)
    if (url.startsWith('/api/conversations/:')) rights.requireProjects(request, { conversation_id: id })
    if (url.startsWith('/api/projects/:')) rights.requireProjects(request, { project_id: id ?? project })
    if (request.method === 'GET') return
    // A project that does not exist yet is named by no right but the one to all.
    if (url === '/api/projects') rights.requireProjects(request, { project_id: '*' })
    for (const [module, addresses] of Object.entries(modules))
      if (addresses.some((address) => url.startsWith(address))) rights.requireModule(request, module)
  })
}

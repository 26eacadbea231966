import type { FastifyRequest } from 'fastify'
import { type Api, Refusal } from '../api.ts'
import type { Company } from '../company.ts'

/** Refuses whoever may not. */
type Ask = (request: FastifyRequest, company: Company) => void

declare module 'fastify' {
  interface FastifyContextConfig {
    ask?: Ask
  }
}

// For whom a route is: each says so in its `config`.

/** Also for devices that were never let in. */
export const forStrangers = { open: true }

/** For each of the company's devices: also a child's, on which only the lessons are, and that of somebody who has left. */
export const forDevices = to(() => {})

/** For whoever works at one of the company's devices. */
export const forEverybody = toColleagues()

/** For whoever may open the project that the request is about. It names that by itself, or by what belongs to it. */
export const forItsProject = toColleagues((request) => {
  if (!partsOf(request).some((part) => subjects.some((name) => part[name])))
    throw new Refusal(403, 'Hangi projeyle ilgili olduğu belli değil.')
})

/** A project that does not exist yet is named by no right but the one to all. */
export const forAllProjects = toColleagues((request, { rights }) =>
  rights.requireProjects(request, { project_id: '*' }),
)

export const forChat = toHoldersOf('chat')
export const forLab = toHoldersOf('duvivoz')
export const forConnections = toHoldersOf('connections_skills')

export const forParents = to((request, { signIns }) => signIns.requireParent(request))
export const forAdministrators = toColleagues((request, { signIns }) => signIns.requireAdministrator(request))

/** The owner's own device needs nobody to be signed in; whoever is must be allowed to. */
export const forDeviceKeepers = to((request, company) => {
  if (!request.device.is_master || request.headers['x-user-token']) forAdministrators.ask(request, company)
})

function to(ask: Ask) {
  return { ask }
}

function toColleagues(ask: Ask = () => {}) {
  return to((request, company) => {
    company.rights.requireColleague(request)
    ask(request, company)
  })
}

function toHoldersOf(module: string) {
  return toColleagues((request, { rights }) => rights.requireModule(request, module))
}

const subjects = ['project_id', 'conversation_id', 'conversation_ids', 'feature_id']

const partsOf = ({ params, query, body }: FastifyRequest): Record<string, unknown>[] =>
  [params, query, body].map(Object)

/** Lets nobody do what is not for him. Whatever a request names must be in a project that he may open. */
export function guardRights(app: Api, company: Company) {
  app.addHook('onRoute', ({ config, method, url }) => {
    if (!config?.open && !config?.ask) throw new Error(`${String(method)} ${url} does not say for whom it is.`)
  })
  app.addHook('preHandler', async (request) => {
    const { open, ask } = request.routeOptions.config
    if (request.is404 || open) return
    for (const part of partsOf(request)) company.rights.requireProjects(request, part)
    ask!(request, company)
  })
}

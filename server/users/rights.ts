import type { FastifyRequest } from 'fastify'
import type { ScrollState } from '../../src/wire/conversations.ts'
import type { UserAccount } from '../../src/features/users/contract.ts'
import { getUserTovinModules } from '../../src/features/users/rights.ts'
import { tovinModulesCatalog } from '../../src/features/users/roles/catalog.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { mayUse } from './accounts.ts'

/** By these names requests say what they are about, wherever it stands in them. */
interface Subject {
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
  tasks?: Record<string, Subject>
  last_finished?: Subject & Personal
  recent_finished?: (Subject & Personal)[]
}

/** Whoever asks about all projects is told of his own. */
const everywhere = 'all'

const nobody = { id: 'nobody', role: 'user', allowed_projects: [] as string[] } as UserAccount

/** Who asks, and what he may do. A device at which nobody has signed in may do all. */
export function createRights(
  company: Pick<Company, 'accounts' | 'conversations' | 'deviceFacts' | 'factory' | 'queue' | 'signIns'>,
) {
  const { accounts, conversations, deviceFacts, signIns } = company

  /** The owner has taken the workspace from the device: it shows nothing, whoever sits there. */
  const isShutOut = (deviceId: string) => !deviceFacts.mayOpen(deviceId, 'tovin')

  /** Closing or removing an account opens nothing, nor does taking the workspace from it. */
  const atWork = (user?: UserAccount) => (user?.status === 'active' && mayUse(user, 'tovin') ? user : nobody)

  /** Whoever has signed in last. */
  function userAt(deviceId: string): UserAccount | undefined {
    if (isShutOut(deviceId)) return nobody
    const id = deviceFacts.get(deviceId).workspace_user
    return id ? atWork(accounts.get(id)) : undefined
  }

  /**
   * What the browser loads by itself, and the socket, can't say whose sign-in they come with. One that has ended opens
   * what its user may see, so that what he has pressed still arrives while his page locks itself, and nothing of anybody
   * who has signed in since.
   */
  function userOf(request: FastifyRequest): UserAccount | undefined {
    const { device_id } = request.device
    if (isShutOut(device_id)) return nobody
    const user = signIns.userOf(request)
    if (user) return atWork(user)
    const id = signIns.idOf(request)
    const isOthers = id !== undefined && id !== deviceFacts.get(device_id).workspace_user
    return isOthers ? nobody : userAt(device_id)
  }

  // Those at which nobody has signed in are taken for one person's.
  const personAt = (deviceId: string) => userAt(deviceId)?.id ?? ''
  const personOf = (request: FastifyRequest) => userOf(request)?.id ?? ''

  /** Where a new chat's first prompt still waits, there is no conversation yet. */
  const projectOf = (id: string) => conversations.projectOf(id) ?? company.queue.entries(id)[0]?.project_id

  function mayKnow(user: UserAccount | undefined, named: Subject): boolean {
    if (!user || user.role === 'master') return true
    const { conversation_id, target_conversation_id, conversation_ids } = named
    const places = [conversation_id, target_conversation_id, conversation_ids].flat()
    // Also what belongs to no project, or to none yet.
    if (user === nobody) return ![named.project_id, ...places].some(Boolean)
    const projects = places.map((id) => typeof id === 'string' && projectOf(id))
    const isForbidden = (project: unknown) =>
      typeof project === 'string' && !['', everywhere].includes(project) && !mayUse(user, project)
    return ![named.project_id, ...projects].some(isForbidden)
  }

  /** Refuses what is about a project that the user may not open, also where it names only what belongs to that. */
  function requireProjects(request: FastifyRequest, named: Subject & { item_id?: unknown; feature_id?: unknown }) {
    const { item_id, feature_id } = named
    const entry = typeof item_id === 'string' && company.queue.find(item_id)
    const feature = typeof feature_id === 'string' && company.factory.features.find(feature_id)
    const user = userOf(request)
    if (![named, entry || {}, feature || {}].every((one) => mayKnow(user, one)))
      throw new Refusal(403, 'Bu projeye erişim yetkiniz yok.')
  }

  const mayOpen = (request: FastifyRequest, project_id: string) => mayKnow(userOf(request), { project_id })

  const known = <One extends Subject>(request: FastifyRequest, list: One[]) =>
    list.filter((one) => mayKnow(userOf(request), one))

  /** What somebody is told at a device: nothing of the projects that he may not open. */
  function told<News extends Subject & Personal & Work>(
    news: News,
    deviceId: string,
    user: UserAccount | undefined,
  ): News | undefined {
    if (!mayKnow(user, news)) return undefined
    const { tasks, last_finished, recent_finished } = news
    // What belongs to no project, as a call does, is for whoever works here.
    if (!tasks) return user === nobody ? undefined : addressedTo(user, deviceId, news)
    const isKnown = (one: Subject) => mayKnow(user, one)
    const tell = <One extends Subject & Personal>(one: One) => (isKnown(one) ? [addressedTo(user, deviceId, one)] : [])
    return {
      ...news,
      tasks: Object.fromEntries(Object.entries(tasks).filter(([, task]) => isKnown(task))),
      last_finished: last_finished && tell(last_finished)[0],
      recent_finished: recent_finished?.flatMap(tell),
    }
  }

  function addressedTo<News extends Personal>(user: UserAccount | undefined, deviceId: string, news: News): News {
    const { asked_by, scroll_state } = news
    if (asked_by !== undefined) {
      const suppress_tovin_notification = asked_by !== (user?.id ?? '') || undefined
      return { ...news, asked_by: undefined, suppress_tovin_notification }
    }
    // With the id of a device, somebody else could ask for access in its name.
    const isFromElsewhere = scroll_state?.device_id && scroll_state.device_id !== deviceId
    return isFromElsewhere ? { ...news, scroll_state: { ...scroll_state, device_id: undefined } } : news
  }

  /** Not whoever has left, and nobody at a device that may not open the workspace. */
  const isColleague = (request: FastifyRequest) => userOf(request) !== nobody

  function requireColleague(request: FastifyRequest) {
    if (!isColleague(request)) throw new Refusal(403, 'Bunun için Tovin’e giriş yapmanız gerekir.')
  }

  function requireModule(request: FastifyRequest, id: string) {
    const user = userOf(request)
    if (!user || getUserTovinModules(user).includes(id)) return
    const name = tovinModulesCatalog.find((module) => module.id === id)?.name
    throw new Refusal(403, `Bunun için "${name}" yetkisi gerekir.`)
  }

  return {
    mayOpen,
    requireProjects,
    isColleague,
    requireColleague,
    requireModule,
    known,
    personAt,
    personOf,
    /** In an event. */
    toldAt: <News extends Subject & Personal & Work>(deviceId: string, news: News) =>
      told(news, deviceId, userAt(deviceId)),
    /** In an answer. */
    toldTo: <News extends Subject & Personal & Work>(request: FastifyRequest, news: News) =>
      told(news, request.device.device_id, userOf(request)),
  }
}

export type Rights = ReturnType<typeof createRights>

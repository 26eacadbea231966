import { computed, ref } from 'vue'
import { isUnanswered } from '@/platform/requests/failures'
import { orderFailureText } from '@/platform/requests/orderFailure'
import { inTime } from '@/platform/requests/patience'
import type { Method, Reply } from '@/platform/server'
import { createReading } from '@/platform/requests/reading'
import type { DuviVozCatalog, DuviVozItem } from '@/wire/lab'
import type { Workspace } from '@/workspace'
import { withIds } from './loadedItems'
import { applyDuviVozLocalOverrides, settleUntaken } from './overrides'

type Neighbours = Pick<Workspace, 'server'>

const emptyCatalog = (): DuviVozCatalog => ({
  groups: [],
  projects: [],
  departments: [],
  external_factory_layers: [],
  handoffs: [],
  phases: [],
  repos: [],
  reels: [],
  stats: {},
})

/** The finds with all that orders them, and the one that is looked at. */
export function createCatalog({ server }: Neighbours) {
  const duviVozData = ref(emptyCatalog())
  const isThere = ref(false)
  const selectedMindMapRepo = ref<DuviVozItem | null>(null)
  /** The newest answer that was the site's copy. */
  let copy: Reply<Partial<DuviVozCatalog>> | undefined
  const isFromServer = ref(false)
  let answeredOrders = 0

  const inboxRepoCount = computed(() => duviVozData.value.repos.filter(({ status }) => status === 'inbox').length)
  const appliedRepoCount = computed(() => duviVozData.value.repos.filter(({ applied }) => applied).length)
  const pendingApplyRepoCount = computed(() => duviVozData.value.repos.length - appliedRepoCount.value)

  const { isReading: isLoadingDuviVoz, hasFailed: hasLoadFailed, read } = createReading(ask)

  async function ask(): Promise<Reply<Partial<DuviVozCatalog>>> {
    const before = answeredOrders
    const reply = await server.get<Partial<DuviVozCatalog>>('/api/repo-lab', inTime())
    if (reply.ok && before !== answeredOrders) return ask()
    // The site has a copy for the time that the server has none. What the server has sent before is newer.
    if (reply.ok || reply.status === 0 || isFromServer.value) return reply
    return (copy = await server.get(`/repo_catalog.json?t=${Date.now()}`, { anonymous: true, ...inTime() }))
  }

  /** Has the server change something in the catalog. What was read meanwhile may not show it yet, and is read again. */
  async function order<Body>(method: Method, path: string, json?: unknown, limit?: number): Promise<Reply<Body>> {
    const reply = await server.request<Body>(method, `/api/repo-lab/${path}`, { json, ...inTime(limit) })
    answeredOrders++
    return reply
  }

  /** Why an order was not carried out. What got no answer may have been done all the same: the catalog tells. */
  function whyNot(reply: Reply, otherwise: string) {
    if (isUnanswered(reply)) void fetchDuviVozData()
    return orderFailureText(reply, otherwise)
  }

  /** A count as the screens tell it: nobody knows it before the catalog is there. */
  const figure = (count: number) => (isThere.value ? count : '—')

  let newest = Promise.resolve(false)
  /** Answers whether the server itself has sent the catalog. */
  const fetchDuviVozData = () => (newest = readCatalog())

  async function readCatalog(): Promise<boolean> {
    const reply = await read()
    // A newer reading has overtaken this one, and knows better.
    if (!reply) return newest
    if (!reply.ok || !reply.body) {
      console.error('Repo Lab yükleme hatası:', reply.status, reply.detail)
      return false
    }
    isFromServer.value = reply !== copy
    apply(reply.body)
    return isFromServer.value
  }

  function apply(loaded: Partial<DuviVozCatalog>) {
    const repos = withIds(listed(loaded.repos))
    if (isFromServer.value) settleUntaken(repos)
    applyDuviVozLocalOverrides(repos, isFromServer.value)
    duviVozData.value = {
      groups: listed(loaded.groups),
      projects: listed(loaded.projects),
      departments: listed(loaded.departments),
      external_factory_layers: listed(loaded.external_factory_layers),
      handoffs: listed(loaded.handoffs),
      phases: listed(loaded.phases),
      repos,
      reels: listed(loaded.reels),
      stats: loaded.stats ?? {},
    }
    isThere.value = true
    const selected = selectedMindMapRepo.value
    const listedAgain = duviVozData.value.repos.find(({ id }) => id === selected?.id)
    selectedMindMapRepo.value = listedAgain ?? selected ?? duviVozData.value.repos[0] ?? null
  }

  return {
    duviVozData,
    selectedMindMapRepo,
    inboxRepoCount,
    appliedRepoCount,
    pendingApplyRepoCount,
    isLoadingDuviVoz,
    hasLoadFailed,
    figure,
    isFromServer,
    fetchDuviVozData,
    order,
    whyNot,
  }
}

export type Catalog = ReturnType<typeof createCatalog>

const listed = <Entry>(list: Entry[] | null | undefined): Entry[] => (Array.isArray(list) ? list : [])

// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick, type Ref } from 'vue'
import { createWorkspace } from '@/main/createWorkspace'
import type { DuviVozItem } from '@/wire/lab'
import '../../../../tests/support/allCode'
import { fakeNetwork, type SeenRequest } from '../../../../tests/support/fakeNetwork'
import { createLab } from './createLab'

afterEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  vi.useRealTimers()
})

const KEY = 'tovin_repo_lab_overrides'
const UPDATE = 'POST /api/repo-lab/update'
const item = (id: string, more: Partial<DuviVozItem> = {}): DuviVozItem => ({ id, name: id, status: 'inbox', ...more })

async function open(routes: Record<string, unknown>) {
  const net = fakeNetwork(routes)
  const workspace = createWorkspace(net.network)
  const lab = workspace.insideOf(createLab)
  await lab.load()
  const { catalog } = lab
  return {
    ...net,
    workspace,
    lab,
    said: () => workspace.toast.updateGuideToast.value,
    finds: () => catalog.duviVozData.repos,
    find: (id: string) => catalog.duviVozData.repos.find((one) => one.id === id)!,
    selected: () => catalog.selectedMindMapRepo?.id,
  }
}
const catalogOf = (...repos: unknown[]) => ({ 'GET /api/repo-lab': () => structuredClone({ repos }) })

it('reads the copy of the site when the server has no catalog, and names what has no id', async () => {
  const copy = {
    departments: [{ code: 'RES', name: 'Araştırma' }],
    repos: [{ full_name: 'orsa/yelken', phase: null }, { name: 'orsa/kum' }, { name: 'orsa/kum' }],
  }
  const page = await open({ 'GET /api/repo-lab': { status: 404, body: {} }, 'GET /repo_catalog.json': copy })
  expect(page.finds().map(({ id, name }) => [id, name])).toEqual([
    ['orsa/yelken', 'orsa/yelken'],
    ['orsa/kum', 'orsa/kum'],
    ['orsa/kum#3', 'orsa/kum'],
  ])
  expect(page.lab.map.visualMindMapGraph.leafNodes).toHaveLength(3)
  expect([page.selected(), page.sent('GET /repo_catalog.json')[0]!.headers]).toEqual(['orsa/yelken', {}])

  // For a moment the server has none; what it has sent before is newer than the copy.
  page.routes['GET /api/repo-lab'] = { repos: [item('yeni')] }
  await page.lab.load()
  page.routes['GET /api/repo-lab'] = { status: 503, body: null }
  await page.lab.load()
  expect([page.finds().map(({ id }) => id), page.lab.catalog.hasLoadFailed]).toEqual([['yeni'], true])

  const offline = await open({ 'GET /repo_catalog.json': copy })
  expect([offline.finds(), offline.lab.catalog.hasLoadFailed]).toEqual([[], true])
})

it('keeps a change until the server has it, and lets what others change show from then on', async () => {
  const before = await open({ ...catalogOf(item('a', { user_note: 'eski' })) })
  before.lab.changes.updateDuviVozItem(before.find('a'), 'approved', 'Faz 2')
  before.lab.changes.toggleDuviVozApplied(before.find('a'))
  expect(before.said()).toBe('✅ "a" Uygulananlar listesine taşındı!')

  // The page was closed without a network; the next one tells the server even if nobody opens the lab. One find is
  // missing in the catalog for once.
  localStorage[KEY] = JSON.stringify({
    ...JSON.parse(localStorage[KEY]),
    b: { status: 'planned', untaken: ['status'] },
  })
  const net = fakeNetwork({ ...catalogOf(item('a', { user_note: 'başka cihazdan' })), [UPDATE]: { ok: true } })
  const workspace = createWorkspace(net.network)
  await workspace.lab.resumeLabChanges()
  await vi.waitFor(() => expect(net.sent(UPDATE)).toHaveLength(2))
  expect(net.sent(UPDATE).map(({ body }) => body)).toEqual([
    { repo_id: 'a', status: 'approved', phase: 'Faz 2' },
    { repo_id: 'a', applied: true },
  ])
  await vi.waitFor(() => expect(JSON.parse(localStorage[KEY]).a.untaken).toEqual([]))
  net.requests.length = 0
  await workspace.lab.resumeLabChanges()
  expect(net.sent(UPDATE)).toEqual([])

  const later = await open({ ...catalogOf(item('a', { status: 'rejected' }), item('b')), [UPDATE]: { ok: true } })
  expect([later.find('a').status, later.find('b').status]).toEqual(['rejected', 'planned'])
  expect(later.sent(UPDATE).map(({ body }) => body)).toEqual([{ repo_id: 'b', status: 'planned' }])
  const fromSite = await open({
    'GET /api/repo-lab': { status: 503, body: {} },
    'GET /repo_catalog.json': { repos: [item('a', { status: 'rejected' })] },
  })
  expect(fromSite.find('a')).toMatchObject({ status: 'approved', applied: true })
})

/** The server with one find, which another device changes, too. */
const sharedFind = (find: DuviVozItem) => ({
  ...catalogOf(find),
  [UPDATE]: ({ body }: SeenRequest) => (Object.assign(find, body), { ok: true }),
})

it.each<[what: string, here: Partial<DuviVozItem>, there: Partial<DuviVozItem>, result: Partial<DuviVozItem>]>([
  ['what was decided later stays', {}, { status: 'rejected' }, { status: 'rejected', phase: 'Faz 2' }],
  [
    'what nobody has decided since is told',
    {},
    { group_id: 'x' },
    { status: 'approved', phase: 'Faz 1', group_id: 'x' },
  ],
  [
    'both notes stay',
    { user_note: 'eski. Burada' },
    { user_note: 'eski. Orada' },
    { user_note: 'eski. Orada • Burada' },
  ],
  [
    'a note that only grew there stays',
    { user_note: 'eski' },
    { user_note: 'eski. Orada' },
    { user_note: 'eski. Orada' },
  ],
])('tells after a time without a line only what still holds: %s', async (_, here, there, result) => {
  const find = item('a', { phase: 'Faz 2', user_note: 'eski' })
  const routes = sharedFind(find)
  const before = await open({ ...routes, [UPDATE]: undefined })
  if (here.user_note) before.lab.changes.typeNote(before.find('a'), here.user_note)
  else before.lab.changes.updateDuviVozItem(before.find('a'), 'approved', 'Faz 1')
  Object.assign(find, there)
  const later = await open(routes)
  await vi.waitFor(() => expect(find).toMatchObject(result))
  expect(later.find('a')).toMatchObject(result)
})

it('knows its own decision again when only the answer to it was lost, and goes on from there', async () => {
  const find = item('a')
  const routes = sharedFind(find)
  const page = await open({ ...routes, [UPDATE]: (request: SeenRequest) => (routes[UPDATE](request), undefined) })
  page.lab.changes.changeDuviVozGroup(page.find('a'), 'x')
  await vi.waitFor(() => expect(find.group_id).toBe('x'))
  page.routes[UPDATE] = undefined
  page.lab.changes.changeDuviVozGroup(page.find('a'), 'y')
  await open(routes)
  await vi.waitFor(() => expect(find.group_id).toBe('y'))
})

it('doubles no words of a note to which the answer was lost, though two devices have written on in it', async () => {
  const find = item('a')
  const routes = sharedFind(find)
  const answerLost = (request: SeenRequest) => (
    routes[UPDATE](request),
    Promise.reject(new TypeError('Failed to fetch'))
  )
  const page = await open({ ...routes, [UPDATE]: answerLost })
  page.lab.changes.typeNote(page.find('a'), 'Elma.')
  page.lab.changes.saveDuviVozNote()
  await vi.waitFor(() => expect(find.user_note).toBe('Elma.'))
  page.lab.changes.typeNote(page.find('a'), 'Elma. Kiraz.')
  find.user_note = 'Elma. Armut.'
  await open(routes)
  await vi.waitFor(() => expect(find.user_note).toBe('Elma. Armut. • Kiraz.'))
})

it('reads again what other devices wrote before it tells a note, and what was decided while it read', async () => {
  const find = item('a', { user_note: 'eski' })
  const routes = sharedFind(find)
  const page = await open({ ...routes })
  find.user_note = 'eski, telefonda uzadı'
  page.lab.changes.typeNote(page.find('a'), 'eski ve masada')
  page.lab.changes.saveDuviVozNote()
  await vi.waitFor(() => expect(find.user_note).toBe('eski, telefonda uzadı • ve masada'))

  let answer = () => {}
  const old = structuredClone({ repos: [find] })
  page.routes['GET /api/repo-lab'] = () => new Promise((resolve) => (answer = () => resolve(old)))
  const reading = page.lab.load()
  page.lab.changes.toggleDuviVozApplied(page.find('a'))
  await vi.waitFor(() => expect(find.applied).toBe(true))
  await nextTick()
  page.routes['GET /api/repo-lab'] = routes['GET /api/repo-lab']
  answer()
  await reading
  expect(page.find('a').applied).toBe(true)
})

it('tells the server what was changed until it has it, sooner when the line is back', async () => {
  vi.useFakeTimers()
  const { find, lab, routes, said, sent, workspace } = await open(catalogOf(item('a'), item('b'), item('c')))
  const told = () => sent(UPDATE).map(({ body: { repo_id, group_id } }) => repo_id + group_id)
  const untaken = () =>
    Object.values<{ untaken: string[] }>(JSON.parse(localStorage[KEY])).map((entry) => entry.untaken.join())
  const { changeDuviVozGroup } = lab.changes
  changeDuviVozGroup(find('a'), 'x')
  await vi.advanceTimersByTimeAsync(2499)
  changeDuviVozGroup(find('a'), 'y')
  await vi.advanceTimersByTimeAsync(5000)
  expect(told()).toEqual(['ax', 'ay', 'ay'])

  // The server fails at one find and refuses another: neither holds up the rest.
  routes[UPDATE] = ({ body }: SeenRequest) => ({
    status: { a: 500, b: 403 }[body.repo_id as string] ?? 200,
    body: { detail: 'Olmaz.' },
  })
  changeDuviVozGroup(find('b'), 'x')
  changeDuviVozGroup(find('c'), 'x')
  await vi.advanceTimersByTimeAsync(0)
  expect(told().slice(-3)).toEqual(['ay', 'bx', 'cx'])
  expect([untaken(), said()]).toEqual([['group_id', 'group_id', ''], 'Olmaz.'])

  routes[UPDATE] = {}
  const isLineUp = workspace.delivery.isLineUp as Ref<boolean>
  for (isLineUp.value of [false, true]) await nextTick()
  await vi.advanceTimersByTimeAsync(600_000)
  expect([told().at(-1), untaken()]).toEqual(['ay', ['', 'group_id', '']])
})

it('tells nothing from the site’s copy, whose notes are old, until it has read what the server knows', async () => {
  const page = await open({
    'GET /api/repo-lab': { status: 503, body: {} },
    'GET /repo_catalog.json': { repos: [item('a', { user_note: 'eski' })] },
    [UPDATE]: { ok: true },
  })
  page.lab.changes.updateDuviVozItem(page.find('a'), 'approved')
  Object.assign(page.routes, catalogOf(item('a', { user_note: 'yeni' })))
  const isLineUp = page.workspace.delivery.isLineUp as Ref<boolean>
  for (isLineUp.value of [false, true]) await nextTick()
  await vi.waitFor(() => expect(page.sent(UPDATE)).toHaveLength(1))
  expect(page.sent(UPDATE)[0]!.body).toEqual({ repo_id: 'a', status: 'approved' })
  expect(page.find('a').user_note).toBe('yeni')
})

it('lays a new analysis over a find, but not over what was changed meanwhile', async () => {
  let answer: (reply: unknown) => void = () => {}
  const page = await open({
    ...catalogOf(item('a', { user_note: 'Pendro için', phase: 'Faz 2' })),
    'POST /api/repo-lab/reanalyze': () => new Promise((resolve) => (answer = resolve)),
  })
  const { changes } = page.lab
  const analysed = changes.reanalyzeDuviVozItem(page.find('a'))
  expect(changes.reanalyzingRepoId).toBe('a')
  await vi.waitFor(() => expect(page.sent('POST /api/repo-lab/reanalyze')).toHaveLength(1))
  changes.typeNote(page.find('a'), 'Pendro için, önce sipariş')
  answer({ repo: { id: 'b', user_note: 'Pendro için', phase: 'Faz 1 (Hemen)', use_case: 'Sipariş' } })
  await analysed
  expect(page.find('a')).toMatchObject({
    user_note: 'Pendro için, önce sipariş',
    phase: 'Faz 1 (Hemen)',
    use_case: 'Sipariş',
  })
  changes.typeNote(page.find('a'), '  ')
  await changes.reanalyzeDuviVozItem(page.find('a'))
  expect([page.sent('POST /api/repo-lab/reanalyze').length, page.said()]).toEqual([
    1,
    expect.stringContaining('Lütfen önce'),
  ])
})

it('says when something was refused, and leaves everything in its place', async () => {
  const refused = { status: 403, body: { detail: 'Olmaz.' } }
  const page = await open({
    'GET /api/repo-lab': { repos: [item('custom_1')], handoffs: [{ id: 'h', from_dept: 'DEV', to_dept: 'QA_SRE' }] },
    'DELETE /api/repo-lab/*': refused,
    'POST /api/repo-lab/batch-apply': refused,
    'POST /api/repo-lab/handoffs/decision': refused,
  })
  const { changes, handOffs } = page.lab
  for (const act of [
    () => changes.deleteDuviVozItem(page.find('custom_1')),
    () => changes.batchApplyDuviVozStation('department', 'DEV', 'Geliştirme'),
    () => handOffs.decideFactoryHandoff('h', 'approved'),
  ]) {
    page.workspace.toast.closeGuideToast()
    await act()
    expect(page.said()).toBe('Olmaz.')
  }
  expect([page.finds().length, page.lab.catalog.duviVozData.handoffs.length]).toEqual([1, 1])
})

it('overrules no decision about a hand-off that another device has taken since', async () => {
  const handOff = { id: 'h', from_dept: 'DEV', to_dept: 'QA_SRE', status: 'awaiting_user_approval' }
  const page = await open({ 'GET /api/repo-lab': () => ({ status: 200, body: { handoffs: [{ ...handOff }] } }) })
  handOff.status = 'returned_to_dev'
  await page.lab.handOffs.decideFactoryHandoff('h', 'approved')
  expect(page.sent('POST /api/repo-lab/handoffs/decision')).toEqual([])
  expect(page.lab.catalog.duviVozData.handoffs).toEqual([handOff])
})

it('decides about hand-offs only once it has read how they stand, and about two at a time', async () => {
  const handoffs = ['h', 'i'].map((id) => ({ id, from_dept: 'DEV', to_dept: 'QA_SRE' }))
  const page = await open({ 'GET /api/repo-lab': { handoffs }, 'POST /api/repo-lab/handoffs/decision': { handoffs } })
  const { decideFactoryHandoff: decide } = page.lab.handOffs
  const decided = () => page.sent('POST /api/repo-lab/handoffs/decision').map(({ body }) => body.handoff_id)
  await Promise.all([decide('h', 'approved'), decide('i', 'approved')])
  expect(decided().toSorted()).toEqual(['h', 'i'])
  page.routes['GET /api/repo-lab'] = { status: 502, body: null }
  await decide('h', 'returned_to_dev')
  expect([decided().length, page.said()]).toEqual([2, 'Devrin güncel durumu okunamadı; karar kaydedilmedi.'])
})

it('takes new finds to the head of the list, and keeps links of which none came', async () => {
  const found = ['orsa/bir', 'orsa/iki'].map((name) => ({ ...item(`custom_${name}`), name }))
  const page = await open({ ...catalogOf(item('a')), 'POST /api/repo-lab/ingest': { repos: found, repo: item('x') } })
  const { ingest, filters } = page.lab
  const form = ingest.duviVozIngestForm
  page.workspace.lab.showDuviVozIngestDrawer.value = true
  filters.duviVozSelectedProject = 'pendro'
  form.url = 'https://github.com/orsa/bir, https://github.com/orsa/iki.git https://yok.invalid/uc'
  await ingest.submitDuviVozIngest()
  expect(page.finds().map(({ id }) => id)).toEqual(['custom_orsa/bir', 'custom_orsa/iki', 'a'])
  expect([page.selected(), filters.duviVozSelectedProject]).toEqual(['custom_orsa/bir', 'all'])
  expect([form.url, page.workspace.lab.showDuviVozIngestDrawer.value]).toEqual(['https://yok.invalid/uc', true])
  expect(page.said()).toMatch(/^✅ 2 repo analiz edildi .* 1 bağlantı kutuda duruyor\.$/)
})

it('keeps what is typed while an analysis runs, and everything when it fails', async () => {
  let answer: (request: SeenRequest) => unknown = () => ({ status: 422, body: { detail: 'Okunamadı.' } })
  const page = await open({ ...catalogOf(), 'POST /api/repo-lab/ingest': (request: SeenRequest) => answer(request) })
  const { ingest } = page.lab
  const form = ingest.duviVozIngestForm
  await ingest.submitDuviVozIngest()
  Object.assign(form, { url: 'orsa/bir', workflowMode: 'guided' })
  await ingest.submitDuviVozIngest()
  expect([page.sent('POST /api/repo-lab/ingest'), page.said()]).toEqual([
    [],
    expect.stringContaining('Yönlendirme Odaklı'),
  ])
  form.userGuidance = 'Pendro için'
  await ingest.submitDuviVozIngest()
  expect([page.said(), form.url, form.userGuidance]).toEqual(['Okunamadı.', 'orsa/bir', 'Pendro için'])

  answer = () => {
    form.userGuidance = 'Sıradaki için not'
    return { repo: item('custom_1', { group_id: 'agentic_core' }) }
  }
  page.workspace.lab.showDuviVozIngestDrawer.value = true
  await ingest.submitDuviVozIngest()
  expect([form.url, form.userGuidance]).toEqual(['', 'Sıradaki için not'])
  expect([page.workspace.lab.showDuviVozIngestDrawer.value, page.lab.filters.duviVozSelectedGroup]).toEqual([
    true,
    'agentic_core',
  ])
})

it('looks whether a find came in whose analysis got no answer, before the owner sends it again', async () => {
  const page = await open(catalogOf())
  Object.assign(page.lab.ingest.duviVozIngestForm, { url: 'orsa/bir' })
  Object.assign(page.routes, catalogOf(item('custom_1')))
  await page.lab.ingest.submitDuviVozIngest()
  expect(page.said()).toContain('İşlem yine de yapılmış olabilir')
  await vi.waitFor(() => expect(page.find('custom_1')).toBeDefined())
})

it('writes prompts below what stands in the composer, and closes', async () => {
  const page = await open(
    catalogOf(item('a', { status: 'approved', phase: 'Faz 1 (Hemen)', repo_url: 'https://x.example/a' })),
  )
  const { composer, lab: door } = page.workspace
  composer.setDraft('Yarım kalan')
  door.openDuviVozModal()
  page.lab.chat.sendAllPhase1ReposToChat()
  expect(door.showDuviVozModal.value).toBe(false)
  const written = (words: RegExp) => vi.waitFor(() => expect(composer.inputPrompt.value).toMatch(words))
  await written(/^Yarım kalan\n\n⚡ Repo Laboratuvarında .*\n\n- a \(https:\/\/x\.example\/a\)$/s)
  page.lab.chat.sendRepoToTovinChat(page.find('a'))
  await written(/^Yarım kalan\n\n🧪 \[Repo Değerlendirme: a\]\n.*İstasyon & Rol: RES — \n/s)
})

/*
 * Checks the layout by its numbers: positions, spans, curves and the choice of sides, along with
 * the short titles and star badges. The finds go through the real node builders and the real
 * synergy rule before they reach the layout, so a change in those can fail here too. Each test
 * states only the inputs it is about, and the draw helper fills in the rest.
 */
import { expect, it } from 'vitest'
import type { DuviVozItem, DuviVozProject, DuviVozStation } from '@/wire/lab'
import { departmentNodes, projectNodes } from '../filters/nodes'
import { synergyWith } from '../filters/synergy'
import { formatCompactStars, formatMindMapShortTitle } from './labels'
import { layOutMindMap, type MindMapInputs } from './layOutMindMap'

const find = (id: string, more: Partial<DuviVozItem> = {}): DuviVozItem => ({ id, name: id, ...more })
/**
 * The ids are the role and the index, such as a0 and a1, so two calls with the same role would
 * give the same ids.
 */
const finds = (count: number, more: Partial<DuviVozItem> = {}) =>
  Array.from({ length: count }, (_, index) => find(`${more.agent_role ?? ''}${index}`, more))

interface Given extends Partial<MindMapInputs> {
  items?: DuviVozItem[]
  stations?: DuviVozStation[]
  ventures?: DuviVozProject[]
  selected?: DuviVozItem
}

/**
 * The given inputs are spread last and win over the defaults. The selected find feeds both the
 * selected id and the synergy rule, which keeps the two in step.
 */
function draw({ items = [], stations = [], ventures = [], selected, ...inputs }: Given) {
  return layOutMindMap({
    mode: 'departments',
    departments: departmentNodes(stations, items),
    projects: projectNodes(ventures, items),
    collapsed: {},
    expanded: {},
    showsAllLeaves: false,
    focusKey: null,
    selectedId: selected?.id,
    isSynergyPeer: synergyWith(selected ?? null),
    notedIds: new Set(),
    appliedCount: 0,
    pendingCount: 0,
    ...inputs,
  })
}

const station = (code: string, ...roles: string[]): DuviVozStation => ({
  code,
  name: code,
  sub_roles: roles.map((name) => ({ id: name, name })),
})
const places = (nodes: { x: number; y: number }[]) => nodes.map(({ x, y }) => [x, y])

// Two leaves need 68, the branch its least 78, and with the margin of 180 that stays below the
// least height of 880. So the middle is at 440.
it('draws one project with two finds to the tenth of a unit', () => {
  const graph = draw({
    mode: 'projects',
    ventures: [{ id: 'pendro', name: 'Pendro' }],
    items: finds(2, { target_projects: ['Pendro'] }),
  })
  expect([graph.width, graph.height, graph.cx, graph.cy]).toEqual([2240, 880, 1120, 440])
  expect(places(graph.branchNodes)).toEqual([[1375, 440]])
  // From 1120 + 102 to 1375 - 96 are 57 units; 0.46 and 0.58 of them give the handles at 1248.2
  // and 1255.1.
  expect(graph.branchNodes[0]!.pathD).toBe('M 1222.0 440.0 C 1248.2 440.0, 1255.1 440.0, 1279.0 440.0')
  expect(places(graph.subNodes)).toEqual([[1665, 440]])
  // Two rows of 34 begin at 440 - 34 = 406, and their middles are 423 and 457.
  expect(places(graph.leafNodes)).toEqual([
    [1975, 423],
    [1975, 457],
  ])
  expect(graph.leafNodes.every(({ pathD }) => /, 1851\.0 4[25][37]\.0$/.test(pathD))).toBe(true)
  expect([graph.rootSubtitle, graph.synergyArcs, graph.isFocused]).toEqual(['1 Girişim & Proje Ağacı', [], false])
})

it('keeps room for what is folded, and none for what is collapsed', () => {
  const given = { stations: [station('RES', 'a')], items: finds(5, { agent_role: 'a' }) }
  const folded = draw(given)
  const [research, tirun] = folded.branchNodes
  // Three leaves and one row for the two hidden ones make four rows.
  expect(folded.subNodes[0]).toMatchObject({ spanH: 4 * 34, hiddenCount: 2, totalCount: 5 })
  expect(folded.leafNodes.at(-1)).toMatchObject({ isMorePill: true, shortTitle: '+2 öğe daha (tıkla aç)' })
  // One station yields two branches here, one for each side. The second falls back to the least
  // heights, 46 for its sub-branch and 78 for itself.
  expect([research!.side, tirun!.side, tirun!.spanH, tirun!.measuredSubs.map(({ spanH }) => spanH)]).toEqual([
    1,
    -1,
    78,
    [46],
  ])
  // Opening everything and opening this one role must both remove the pill.
  for (const opened of [{ showsAllLeaves: true }, { expanded: { RES_r_0: true } }])
    expect(draw({ ...given, ...opened }).leafNodes.map(({ isMorePill }) => isMorePill)).toEqual(Array(5).fill(false))
  // A collapsed branch keeps its own least height but reserves nothing for its leaves.
  const collapsed = draw({ ...given, collapsed: { RES: true } })
  expect([collapsed.branchNodes[0]!.spanH, collapsed.leafNodes]).toEqual([78, []])
})

it('parts the branches, and grows with the taller side', () => {
  const six = ['A', 'B', 'C', 'D', 'E', 'F'].map((code) => station(code))
  // Six stations give seven branches; the odd one goes to the right.
  expect(draw({ stations: six }).branchNodes.map(({ side }) => side)).toEqual([1, 1, 1, 1, -1, -1, -1])
  const tall = draw({ stations: [station('RES', 'a')], items: finds(30, { agent_role: 'a' }), showsAllLeaves: true })
  // Thirty rows take 1020, and 1200 with the margin, which is more than the least height.
  expect(tall.height).toBe(30 * 34 + 180)
})

it('lets one branch fill the map, with all its leaves, and ignores the key of none', () => {
  const given = {
    stations: [station('RES', '1.1 Tarama', 'b')],
    items: finds(5, { agent_role: '1.1 Tarama', applied: true }),
  }
  const graph = draw({ ...given, focusKey: 'RES' })
  expect(graph).toMatchObject({ isFocused: true, rootTitle: 'RES', rootAppliedCount: 5 })
  // The role "b" has no finds and gets no branch in the focused map.
  expect(graph.branchNodes).toMatchObject([{ key: 'RES_r_0', shortTitle: 'Tarama', isFocusedSubRole: true }])
  // All five leaves show although nothing was expanded, while the list of the whole first level
  // keeps both its branches.
  expect([graph.leafNodes.length, graph.allNormalizedBranches.length]).toEqual([5, 2])
  expect(draw({ ...given, focusKey: 'gone' })).toMatchObject({ isFocused: false, rootTitle: 'TOVIN VENTURE OS' })
})

it('joins the selected find with its peers, and development with testing', () => {
  // The text names the peer in other letter case than the peer's own name, and must still match.
  // The third find is not named and gets no arc.
  const selected = find('s', { name: 'orsa/yelken', department_code: 'DEV', compatibility: 'Pusula ile iyi çalışır.' })
  const peer = find('p', { name: 'orsa/PUSULA', department_code: 'QA_SRE' })
  const graph = draw({
    stations: [station('DEV', 'd'), station('QA_SRE', 'q')],
    items: [selected, peer, find('x', { name: 'orsa/kum' })],
    selected,
  })
  const [from, to] = graph.leafNodes
  // The curve is drawn towards a point 45 above the middle between both leaves.
  const towards = ((from!.y + to!.y) / 2 - 45).toFixed(1)
  expect(graph.synergyArcs).toEqual([
    {
      id: 'syn_s_p',
      targetName: 'orsa/PUSULA',
      pathD: `M 1975.0 ${from!.y.toFixed(1)} Q 1120.0 ${towards} 1975.0 ${to!.y.toFixed(1)}`,
    },
  ])
  // Only the branch of the selected find is marked, not that of its peer.
  expect(graph.branchNodes.map(({ isSelectedPath }) => isSelectedPath)).toEqual([true, false, false])
  const [development, testing] = graph.branchNodes
  // Both branches stand right at 1375, and the label 18 further out.
  expect(graph.conveyorBridgeArc).toMatchObject({ labelX: 1393, labelY: (development!.y + testing!.y) / 2 })
  expect(draw({ stations: [station('DEV')] }).conveyorBridgeArc).toBeNull()
})

// 9999 is still below the limit for whole thousands, so it keeps its decimal and reads 10.0K; 12
// 500 is above it and rounds to 13K.
it.each([
  [620, '⭐620'],
  [2180, '⭐2.2K'],
  [9999, '⭐10.0K'],
  [12_500, '⭐13K'],
  [0, ''],
  [undefined, ''],
])('writes %s stars as "%s"', (stars, badge) => expect(formatCompactStars(stars)).toBe(badge))

it('shortens titles', () => {
  expect(formatMindMapShortTitle('orsa/yelken — rüzgâr tahmini')).toBe('orsa/yelken')
  // The cut falls just behind the space, which is trimmed before the ellipsis is added.
  expect(formatMindMapShortTitle('a'.repeat(24) + ' bcdef')).toBe(`${'a'.repeat(24)}…`)
})

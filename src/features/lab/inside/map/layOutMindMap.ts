/*
 * Turns the nodes of the catalog into a drawing with fixed columns and computed rows. It works in
 * two passes: heights are first measured from the leaves up to the sides, then positions are given
 * from the sides down to the leaves, because the canvas height and its middle depend on the taller
 * side. The left half uses the same distances as the right, multiplied by a side of -1. Arcs
 * between leaves and between branches come last, since they join nodes that already have their
 * place.
 */
import { within, type Point } from '@/ui/panZoom/view'
import type { DuviVozItem } from '@/wire/lab'
import type { DepartmentNode, ProjectNode } from '../filters/nodes'
import { branchesOfDepartments, branchesOfFocus, branchesOfProjects } from './branches'
import { arc, makeOrganicBezier } from './curves'
import type {
  MeasuredSubBranch,
  MindMapBranch,
  MindMapBranchNode,
  MindMapBridgeArc,
  MindMapGraph,
  MindMapItemLeaf,
  MindMapLeafNode,
  MindMapSubBranch,
  MindMapSubNode,
  MindMapSynergyArc,
  Side,
} from './graph'
import { factsOf, formatMindMapShortTitle, statusIconOf, typeIconOf, withoutNumber } from './labels'

const LEAF_ROW_H = 34
/**
 * A single leaf needs only 34, but the sub-branch's own box needs more, so the greater of the two
 * counts.
 */
const SUB_MIN_H = 46
const SUB_GAP_Y = 14
const BRANCH_MIN_H = 78
const BRANCH_GAP_Y = 28
/**
 * The margin is added once to the taller side, which leaves 90 above and 90 below it.
 */
const CANVAS = { width: 2240, leastHeight: 880, margin: 180 }
/**
 * Applies to each sub-branch on its own.
 */
const LEAVES_WHEN_FOLDED = 3

/** How far from the root's middle each level stands, and how far its curves end from its own. */
const BRANCH = { column: 255, half: 96 }
const SUB = { column: 545, half: 90 }
/**
 * Measured from the middle, branches end at 351, sub-branches reach from 455 to 635 and leaf
 * curves end at 731. The curves live in the gaps between, so moving one column changes the room of
 * its neighbours.
 */
const LEAF = { column: 855, entry: 124 }
/**
 * A curve starts 102 beside the middle, shifted up or down by a share of the branch's distance, so
 * that the curves don't all leave from one point.
 */
const ROOT = { anchor: 102, lift: 0.22, liftLimits: { least: -72, greatest: 72 } }

/**
 * A missing key reads as undefined and counts as false.
 */
type Flags = Readonly<Record<string, boolean | undefined>>

export interface MindMapInputs {
  mode: 'departments' | 'projects'
  departments: readonly DepartmentNode[]
  projects: readonly ProjectNode[]
  collapsed: Flags
  expanded: Flags
  showsAllLeaves: boolean
  /**
   * A key that fits no branch of the current mode leaves the whole map standing.
   */
  focusKey: string | null
  selectedId: string | undefined
  /**
   * Asked for each visible find, so it may also hold for the selected one; the arcs leave that one
   * out.
   */
  isSynergyPeer(item: DuviVozItem): boolean
  /** The finds with a note: the map is not drawn anew with each letter of one. */
  notedIds: ReadonlySet<string>
  /** Over the whole catalog. */
  appliedCount: number
  pendingCount: number
}

/**
 * A branch whose height is known but not yet its place.
 */
interface MeasuredBranch extends MindMapBranch {
  spanH: number
  measuredSubs: MeasuredSubBranch[]
}

interface MeasuredSide {
  side: Side
  branches: MeasuredBranch[]
  /**
   * Without the canvas margin.
   */
  height: number
}

/**
 * Gaps lie only between parts: 78 and 150 with a gap of 28 give 256. The lower bound of 0 keeps an
 * empty list from giving a negative height.
 */
const stacked = (heights: readonly number[], gap: number) =>
  heights.reduce((sum, height) => sum + height, 0) + Math.max(0, heights.length - 1) * gap

const spansOf = (parts: readonly { spanH: number }[]) => parts.map(({ spanH }) => spanH)

/** Puts every node of the map in its place: the root in the middle, the branches half right and half left of it. */
export function layOutMindMap(inputs: MindMapInputs): MindMapGraph {
  const { mode, focusKey } = inputs
  // Built in full even with a focus, because the focused branch is looked up in this list and the
  // graph hands the list on.
  const allNormalizedBranches =
    mode === 'departments'
      ? branchesOfDepartments(inputs.departments, inputs.collapsed)
      : branchesOfProjects(inputs.projects, inputs.collapsed)
  const focusedBranch = allNormalizedBranches.find(({ key }) => key === focusKey) ?? null
  const branches = focusedBranch ? branchesOfFocus(focusedBranch) : allNormalizedBranches

  // Rounded up, so of seven branches four stand right and three left, and a single one stands
  // right.
  const half = Math.ceil(branches.length / 2)
  // In focus every sub-branch is open, whatever its own flag says.
  const isExpanded = ({ key }: MindMapSubBranch) =>
    focusedBranch !== null || inputs.showsAllLeaves || Boolean(inputs.expanded[key])
  const sides = [measureSide(1, branches.slice(0, half), isExpanded), measureSide(-1, branches.slice(half), isExpanded)]

  // A taller side of 1020 gives 1200; one of 78 gives 258 and is raised to 880.
  const height = Math.max(CANVAS.leastHeight, Math.max(...sides.map((side) => side.height)) + CANVAS.margin)
  const centre = { x: CANVAS.width / 2, y: height / 2 }
  // Both sides share one centre, so the shorter one is centred beside the taller.
  const placed = sides.map((side) => layOutSide(side, centre, inputs))
  // Right comes before left, which keeps the order of the branches. Where a find is drawn on both
  // sides, the arcs rely on this order and take the right one.
  const branchNodes = placed.flatMap((side) => side.branchNodes)
  const leafNodes = placed.flatMap((side) => side.leafNodes)

  return {
    width: CANVAS.width,
    height,
    cx: centre.x,
    cy: centre.y,
    isFocused: focusedBranch !== null,
    focusedBranch,
    allNormalizedBranches,
    ...rootOf(focusedBranch, allNormalizedBranches.length, inputs),
    branchNodes,
    subNodes: placed.flatMap((side) => side.subNodes),
    leafNodes,
    synergyArcs: synergyArcs(leafNodes, centre.x),
    conveyorBridgeArc: mode === 'departments' && !focusedBranch ? bridgeArc(branchNodes) : null,
  }
}

/**
 * A focused branch lends the root its own icon, title and counts; otherwise the counts of the
 * whole catalog are used.
 */
function rootOf(focused: MindMapBranch | null, branchCount: number, inputs: MindMapInputs) {
  if (focused)
    return {
      rootIcon: focused.icon,
      rootTitle: focused.shortTitle,
      rootSubtitle: '🔍 Odak Modu (Tümüne dönmek için tıkla)',
      rootAppliedCount: focused.appliedCount,
      rootPendingCount: focused.pendingCount,
    }
  const isOfDepartments = inputs.mode === 'departments'
  return {
    rootIcon: '🧠',
    rootTitle: isOfDepartments ? 'TOVIN VENTURE OS' : 'TOVIN PROJE EKOSİSTEMİ',
    rootSubtitle: isOfDepartments ? '11 Fabrika İstasyonu & Ajanları' : `${branchCount} Girişim & Proje Ağacı`,
    rootAppliedCount: inputs.appliedCount,
    rootPendingCount: inputs.pendingCount,
  }
}

function measureSide(
  side: Side,
  branches: MindMapBranch[],
  isExpanded: (sub: MindMapSubBranch) => boolean,
): MeasuredSide {
  const measured = branches.map((branch) => {
    // Only the measured list is emptied by collapsing. The branch's own sub-branches stay, so it
    // can still tell whether it holds the selected find.
    const subs = branch.isCollapsed ? [] : branch.subBranches.map((sub) => measureSub(sub, isExpanded(sub)))
    // Sub-branches of 136 and 46 with the gap of 14 make 196; anything below 78 is raised to it.
    return { ...branch, measuredSubs: subs, spanH: Math.max(BRANCH_MIN_H, stacked(spansOf(subs), SUB_GAP_Y)) }
  })
  return { side, branches: measured, height: stacked(spansOf(measured), BRANCH_GAP_Y) }
}

/**
 * Five finds, folded, show three and hide two: four rows, so 136. With four finds the pill takes
 * the row the fourth would have had, and opening changes no height.
 */
function measureSub(sub: MindMapSubBranch, isExpanded: boolean): MeasuredSubBranch {
  const visibleItems = isExpanded ? sub.items : sub.items.slice(0, LEAVES_WHEN_FOLDED)
  const hiddenCount = sub.items.length - visibleItems.length
  const spanH = Math.max(SUB_MIN_H, rowsOf({ visibleItems, hiddenCount }) * LEAF_ROW_H)
  return { ...sub, isExpanded, visibleItems, hiddenCount, spanH }
}

/** Its leaves, and one row for all that is hidden. */
const rowsOf = ({ visibleItems, hiddenCount }: Pick<MeasuredSubBranch, 'visibleItems' | 'hiddenCount'>) =>
  Math.max(1, visibleItems.length + (hiddenCount ? 1 : 0))

/**
 * Walks down the side with a running top edge. Every node is placed at the middle of its span, not
 * at its edge.
 */
function layOutSide({ side, branches, height }: MeasuredSide, centre: Point, inputs: MindMapInputs) {
  const branchNodes: MindMapBranchNode[] = []
  const subNodes: MindMapSubNode[] = []
  const leafNodes: MindMapLeafNode[] = []
  // Looks through all finds and not just the visible ones, so the path stays marked while the
  // selected leaf is folded away.
  const holdsSelected = ({ items }: MindMapSubBranch) =>
    inputs.selectedId !== undefined && items.some(({ id }) => id === inputs.selectedId)

  // A side of 256 around a middle of 440 begins at 312.
  let top = centre.y - height / 2
  for (const branch of branches) {
    const node = placeBranch(branch, top + branch.spanH / 2)
    branchNodes.push(node)
    top += branch.spanH + BRANCH_GAP_Y

    // Centred on the branch and not begun at its top edge: where a lone sub-branch of 46 sits in a
    // span of 78, it would otherwise lie 16 too high.
    let subTop = node.y - stacked(spansOf(branch.measuredSubs), SUB_GAP_Y) / 2
    for (const sub of branch.measuredSubs) {
      // Needs the placed branch, since its curve starts at that branch's outer edge.
      const subNode = placeSub(sub, node, subTop + sub.spanH / 2)
      subNodes.push(subNode)
      leafNodes.push(...leavesOf(subNode, centre, inputs))
      subTop += sub.spanH + SUB_GAP_Y
    }
  }
  return { branchNodes, subNodes, leafNodes }

  function placeBranch(branch: MeasuredBranch, y: number): MindMapBranchNode {
    const x = centre.x + BRANCH.column * side
    const inX = x - BRANCH.half * side
    // A branch 200 above the middle lifts the start by 44; at 400 it would be 88 and is held at
    // 72, so the curve still leaves close to the root.
    const lift = within((y - centre.y) * ROOT.lift, ROOT.liftLimits)
    const isSelectedPath = branch.subBranches.some(holdsSelected)
    // The flow is on for the selected path and for any branch with something applied; the codes
    // DEV and QA_SRE have it regardless of their counts.
    return {
      ...branch,
      side,
      x,
      y,
      inX,
      outX: x + BRANCH.half * side,
      pathD: makeOrganicBezier(centre.x + ROOT.anchor * side, centre.y + lift, inX, y),
      isSelectedPath,
      hasActiveFlow: isSelectedPath || ['DEV', 'QA_SRE'].includes(branch.code) || branch.appliedCount > 0,
    }
  }

  // The number goes before the title is shortened, so that it takes up none of the 23 letters.
  function placeSub(sub: MeasuredSubBranch, branch: MindMapBranchNode, y: number): MindMapSubNode {
    const x = centre.x + SUB.column * side
    const inX = x - SUB.half * side
    return {
      ...sub,
      side,
      x,
      y,
      inX,
      outX: x + SUB.half * side,
      pathD: makeOrganicBezier(branch.outX, branch.y, inX, y),
      branchKey: branch.key,
      palette: branch.palette,
      shortTitle: formatMindMapShortTitle(withoutNumber(sub.title), 23),
      totalCount: sub.items.length,
      isSelectedPath: holdsSelected(sub),
    }
  }
}

function leavesOf(sub: MindMapSubNode, centre: Point, inputs: MindMapInputs): MindMapLeafNode[] {
  const { side, palette, visibleItems, hiddenCount } = sub
  const x = centre.x + LEAF.column * side
  const inX = x - LEAF.entry * side
  // Reckoned from the rows and not from the span: a single leaf has a span of 46 but a row of 34,
  // and so lies level with its sub-branch.
  const top = sub.y - (rowsOf(sub) * LEAF_ROW_H) / 2
  const place = (row: number) => {
    const y = top + (row + 0.5) * LEAF_ROW_H
    return { subKey: sub.key, palette, side, x, y, inX, pathD: makeOrganicBezier(sub.outX, sub.y, inX, y) }
  }
  // The same find can be drawn under several branches, so its own id would not be unique among the
  // leaves.
  const idOf = (leaf: string) => `${sub.branchKey}_${sub.key}_${leaf}`
  const leaves: MindMapLeafNode[] = visibleItems.map((item, row) => ({
    ...place(row),
    id: idOf(item.id),
    isMorePill: false,
    itemId: item.id,
    item,
    shortTitle: formatMindMapShortTitle(item.name, 23),
    typeIcon: typeIconOf(item),
    statusIcon: statusIconOf(item),
    rightMeta: factsOf(item, inputs.notedIds.has(item.id)),
    isSelected: item.id === inputs.selectedId,
    isSynergy: inputs.isSynergyPeer(item),
  }))
  // The pill takes the row after the last visible leaf, which the measuring has already counted.
  if (hiddenCount)
    leaves.push({
      ...place(leaves.length),
      id: idOf('more'),
      isMorePill: true,
      shortTitle: `+${hiddenCount} öğe daha (tıkla aç)`,
    })
  return leaves
}

/** From the selected find to all that it works well with. One that is drawn twice is joined where it comes first. */
function synergyArcs(leaves: readonly MindMapLeafNode[], cx: number): MindMapSynergyArc[] {
  // The first leaf of each find is kept. Hidden finds have no leaf, so they get no arc.
  const items = new Map<string, MindMapItemLeaf>()
  for (const leaf of leaves) if (!leaf.isMorePill && !items.has(leaf.itemId)) items.set(leaf.itemId, leaf)
  const selected = [...items.values()].find(({ isSelected }) => isSelected)
  // Also the case when something is selected but its leaf is folded away or its branch collapsed.
  if (!selected) return []
  // For leaves at 423 and 457 the curve is drawn towards 395, at the root's middle, so it bends
  // inwards away from the leaves.
  return [...items.values()]
    .filter(({ isSynergy, isSelected }) => isSynergy && !isSelected)
    .map((peer) => ({
      id: `syn_${selected.itemId}_${peer.itemId}`,
      pathD: arc(selected, { x: cx, y: (selected.y + peer.y) / 2 - 45 }, peer),
      targetName: peer.shortTitle,
    }))
}

/**
 * Drawn only when both branches are there.
 */
function bridgeArc(branches: readonly MindMapBranchNode[]): MindMapBridgeArc | null {
  const [development, testing] = ['DEV', 'QA_SRE'].map((code) => branches.find((branch) => branch.code === code))
  if (!development || !testing) return null
  const { x, y, side } = development
  const middle = (y + testing.y) / 2
  // Starts 24 below the one and ends 24 above the other. With both at 1375 on the right, the curve
  // is drawn out towards 1440 and the label stands at 1393.
  return {
    pathD: arc({ x, y: y + 24 }, { x: x + 65 * side, y: middle }, { x: testing.x, y: testing.y - 24 }),
    labelX: (x + testing.x) / 2 + 18 * side,
    labelY: middle,
  }
}

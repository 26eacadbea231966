import type { DuviVozItem } from '@/wire/lab'
import type { BranchColours } from './palette'

/** 1 is right of the root, -1 left of it. */
export type Side = 1 | -1

export interface MindMapSubBranch {
  key: string
  title: string
  desc: string
  items: DuviVozItem[]
}

/** A branch of the first level, before it has a place. */
export interface MindMapBranch {
  key: string
  code: string
  icon: string
  title: string
  shortTitle: string
  subtitle: string
  appliedCount: number
  pendingCount: number
  isCollapsed: boolean
  palette: BranchColours
  subBranches: MindMapSubBranch[]
  /** While one branch fills the map, its roles are the first level. */
  isFocusedSubRole?: boolean
}

export interface MeasuredSubBranch extends MindMapSubBranch {
  spanH: number
  visibleItems: DuviVozItem[]
  hiddenCount: number
  isExpanded: boolean
}

/** Where a node lies, and the curve that leads to it. */
interface Placed {
  side: Side
  x: number
  y: number
  /** Where its curve ends. */
  inX: number
  pathD: string
}

export interface MindMapBranchNode extends MindMapBranch, Placed {
  spanH: number
  measuredSubs: MeasuredSubBranch[]
  outX: number
  isSelectedPath: boolean
  hasActiveFlow: boolean
}

export interface MindMapSubNode extends MeasuredSubBranch, Placed {
  branchKey: string
  palette: BranchColours
  outX: number
  shortTitle: string
  totalCount: number
  isSelectedPath: boolean
}

interface AnyLeaf extends Placed {
  id: string
  subKey: string
  palette: BranchColours
  shortTitle: string
}

export interface MindMapItemLeaf extends AnyLeaf {
  isMorePill: false
  itemId: string
  item: DuviVozItem
  typeIcon: string
  statusIcon: string
  rightMeta: string
  isSelected: boolean
  isSynergy: boolean
}

/** Stands for the leaves that are folded away. */
export interface MindMapMorePill extends AnyLeaf {
  isMorePill: true
}

export type MindMapLeafNode = MindMapItemLeaf | MindMapMorePill

export interface MindMapSynergyArc {
  id: string
  pathD: string
  targetName: string
}

export interface MindMapBridgeArc {
  pathD: string
  labelX: number
  labelY: number
}

export interface MindMapGraph {
  width: number
  height: number
  cx: number
  cy: number
  isFocused: boolean
  focusedBranch: MindMapBranch | null
  /** The first level of the whole map, also while one branch fills it. */
  allNormalizedBranches: MindMapBranch[]
  rootIcon: string
  rootTitle: string
  rootSubtitle: string
  rootAppliedCount: number
  rootPendingCount: number
  branchNodes: MindMapBranchNode[]
  subNodes: MindMapSubNode[]
  leafNodes: MindMapLeafNode[]
  synergyArcs: MindMapSynergyArc[]
  /** From development to testing. */
  conveyorBridgeArc: MindMapBridgeArc | null
}

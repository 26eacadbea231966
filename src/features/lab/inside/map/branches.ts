import type { DepartmentNode, ProjectNode } from '../filters/nodes'
import type { MindMapBranch, MindMapSubBranch } from './graph'
import { formatMindMapShortTitle, withoutNumber } from './labels'
import { coloursAt } from './palette'

type Flags = Readonly<Record<string, boolean | undefined>>

export const projectKey = (id: string) => `proj_${id}`

/** Roles without finds take no room; where none has any, the first one shows that the branch is there. */
function withItems(subBranches: MindMapSubBranch[]): MindMapSubBranch[] {
  const filled = subBranches.filter(({ items }) => items.length > 0)
  return filled.length ? filled : subBranches.slice(0, 1)
}

export const branchesOfDepartments = (nodes: readonly DepartmentNode[], collapsed: Flags): MindMapBranch[] =>
  nodes.map(({ code, icon, name, focus = '', roleBlocks, appliedCount, pendingCount }, index) => ({
    key: code,
    code,
    icon: icon || '🌿',
    title: name,
    shortTitle: formatMindMapShortTitle(name, 22),
    subtitle: focus,
    appliedCount,
    pendingCount,
    isCollapsed: Boolean(collapsed[code]),
    palette: coloursAt(index),
    subBranches: withItems(
      roleBlocks.map(({ roleName, roleDesc, items }, place) => ({
        key: `${code}_r_${place}`,
        title: roleName || 'Ajan Rolü',
        desc: roleDesc,
        items,
      })),
    ),
  }))

export const branchesOfProjects = (nodes: readonly ProjectNode[], collapsed: Flags): MindMapBranch[] =>
  nodes.map(({ id, icon, name, short, github_repo, branches, appliedCount, pendingCount }, index) => {
    const key = projectKey(id)
    const title = short || name
    return {
      key,
      code: id,
      icon: icon || '🌿',
      title,
      shortTitle: formatMindMapShortTitle(title, 22),
      subtitle: github_repo ? `🐙 ${github_repo}` : '🔌 GitHub Sonra',
      appliedCount,
      pendingCount,
      isCollapsed: Boolean(collapsed[key]),
      palette: coloursAt(index),
      subBranches: withItems(
        branches.map((branch, place) => ({
          key: `${key}_b_${place}`,
          title: branch.name || 'Alt Dal',
          desc: (branch.agents ?? []).join(', '),
          items: branch.items,
        })),
      ),
    }
  })

/** The roles of one branch as a map of their own. */
export const branchesOfFocus = ({ subBranches }: MindMapBranch): MindMapBranch[] =>
  subBranches.map(({ key, title, desc, items }, index) => {
    const appliedCount = items.filter(({ applied }) => applied).length
    return {
      key,
      code: key,
      icon: '🤖',
      title,
      shortTitle: formatMindMapShortTitle(withoutNumber(title), 24),
      subtitle: desc,
      appliedCount,
      pendingCount: items.length - appliedCount,
      isCollapsed: false,
      palette: coloursAt(index),
      isFocusedSubRole: true,
      subBranches: [
        {
          key: `${key}_leaves`,
          title: desc ? formatMindMapShortTitle(desc, 26) : 'Atanan Repo & Yetenekler',
          desc,
          items,
        },
      ],
    }
  })

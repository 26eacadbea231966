import { computed } from 'vue'
import { useInside } from '@/workspace'
import { groupName, statuses } from '../catalog/statuses'
import { createLab, type LabTab } from '../createLab'

const all = 'all'
const styles = [
  { id: 'organic', label: '🕸️ Görsel Beyin Haritası (Organik Dallar)' },
  { id: 'tree', label: '🗂️ Hiyerarşik Liste Ağacı' },
] as const

/** What the views can be narrowed to, and what is chosen of it. */
export function useFilterChoices() {
  const lab = useInside(createLab)
  const { catalog, filters, map } = lab

  const split = computed(
    () =>
      [
        { id: all, label: `🌐 Tüm Envanter (${catalog.figure(catalog.duviVozData.repos.length)})` },
        { id: 'pending', label: `⏳ Uygulanmayı Bekleyenler (${catalog.figure(catalog.pendingApplyRepoCount)})` },
        { id: 'applied', label: `✅ Uygulananlar (${catalog.figure(catalog.appliedRepoCount)})` },
      ] as const,
  )
  const modes = computed(
    () =>
      [
        { id: 'departments', label: '🏭 Departmanlar (0➔9 + Tirun Kuant)' },
        {
          id: 'projects',
          label: `🚀 Projeler & Ajanlar (${catalog.figure(catalog.duviVozData.projects.length)} Proje)`,
        },
      ] as const,
  )
  const decisions = computed(() => [
    { id: all, label: 'Tüm Kararlar' },
    ...Object.entries(statuses).map(([id, { filter }]) => ({
      id,
      label: id === 'inbox' ? `${filter} (${catalog.figure(catalog.inboxRepoCount)})` : filter,
    })),
  ])
  const groups = computed(() => [
    { id: all, label: `🌐 Tüm Kategoriler (${catalog.figure(catalog.duviVozData.groups.length)})` },
    ...catalog.duviVozData.groups.map(({ id, icon, name }) => ({ id, label: `${icon || '📦'} ${groupName(name)}` })),
  ])
  const projects = computed(() => [
    { id: all, label: `Tüm Projeler (${catalog.duviVozData.projects.length})` },
    ...catalog.duviVozData.projects.map(({ id, icon = '', short, name, description }) => ({
      id,
      label: `${icon} ${short || name}`,
      title: description,
    })),
  ])

  const isInbox = computed(() => lab.duviVozTab === 'repos' && filters.duviVozStatusFilter === 'inbox')

  /** What is not as it was in the beginning, as far as it narrows the view that is shown. */
  const narrowed = computed(() => {
    const isOn = (...tabs: LabTab[]) => tabs.includes(lab.duviVozTab)
    const chosen = (choices: readonly { id: string; label: string }[], id: string) =>
      id === choices[0]!.id ? [] : choices.filter((choice) => choice.id === id).map(({ label }) => label)
    return [
      // The inbox has a tab that says so.
      ...(isInbox.value || isOn('reels') ? [] : chosen(decisions.value, filters.duviVozStatusFilter)),
      ...(isOn('reels') ? [] : chosen(split.value, filters.duviVozAppliedFilter)),
      ...(isOn('reels') ? [] : chosen(projects.value, filters.duviVozSelectedProject)),
      ...(isOn('repos', 'reels') ? chosen(groups.value, filters.duviVozSelectedGroup) : []),
      ...(isOn('mindmap') ? chosen(modes.value, map.duviVozMindMapMode) : []),
      ...(isOn('mindmap') ? chosen(styles, map.mindMapVisualStyle) : []),
    ]
  })

  const everything = computed(() => {
    if (isInbox.value) return decisions.value.find(({ id }) => id === 'inbox')!.label
    return (lab.duviVozTab === 'reels' ? groups : split).value[0]!.label
  })

  return { split, styles, modes, decisions, groups, projects, narrowed, everything }
}

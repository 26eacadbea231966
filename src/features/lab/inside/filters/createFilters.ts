import { computed, ref } from 'vue'
import type { Catalog } from '../catalog/createCatalog'
import { filterFor, filterReels, type AppliedFilter } from './matching'
import { departmentNodes, projectNodes } from './nodes'
import { synergyWith } from './synergy'

/** Narrows the catalog to what the owner looks for, and orders it for the screens. */
export function createFilters({ duviVozData, selectedMindMapRepo }: Catalog) {
  const duviVozSearch = ref('')
  const duviVozSelectedGroup = ref('all')
  const duviVozSelectedProject = ref('all')
  const duviVozStatusFilter = ref('all')
  const duviVozAppliedFilter = ref<AppliedFilter>('all')

  const reposWith = (status: string) =>
    duviVozData.value.repos.filter(
      filterFor({
        applied: duviVozAppliedFilter.value,
        status,
        project: duviVozData.value.projects.find(({ id }) => id === duviVozSelectedProject.value),
        search: duviVozSearch.value,
      }),
    )
  const filteredDuviVozRepos = computed(() => reposWith(duviVozStatusFilter.value))
  /** The inbox's filter is left behind with it. */
  const cardCount = computed(() =>
    duviVozStatusFilter.value === 'inbox' ? reposWith('all').length : filteredDuviVozRepos.value.length,
  )
  const getReposByGroup = (groupId: string) => filteredDuviVozRepos.value.filter(({ group_id }) => group_id === groupId)
  const filteredDuviVozGroups = computed(() =>
    duviVozData.value.groups.filter(
      ({ id }) => ['all', id].includes(duviVozSelectedGroup.value) && getReposByGroup(id).length > 0,
    ),
  )
  const filteredReelsList = computed(() =>
    filterReels(duviVozData.value.reels, duviVozSelectedGroup.value, duviVozSearch.value),
  )

  const mindMapDepartmentNodes = computed(() =>
    departmentNodes(duviVozData.value.departments, filteredDuviVozRepos.value),
  )
  const mindMapProjectNodes = computed(() => {
    const isShown = ({ id }: { id: string }) => ['all', id].includes(duviVozSelectedProject.value)
    return projectNodes(duviVozData.value.projects.filter(isShown), filteredDuviVozRepos.value)
  })
  const isSynergyPeer = computed(() => synergyWith(selectedMindMapRepo.value))

  function showInbox() {
    duviVozStatusFilter.value = 'inbox'
    duviVozSelectedGroup.value = duviVozSelectedProject.value = 'all'
  }

  function showAllDecisions() {
    duviVozStatusFilter.value = duviVozAppliedFilter.value = 'all'
  }

  return {
    duviVozSearch,
    duviVozSelectedGroup,
    duviVozSelectedProject,
    duviVozStatusFilter,
    duviVozAppliedFilter,
    filteredDuviVozRepos,
    cardCount,
    getReposByGroup,
    filteredDuviVozGroups,
    filteredReelsList,
    mindMapDepartmentNodes,
    mindMapProjectNodes,
    isSynergyPeer,
    showInbox,
    showAllDecisions,
  }
}

export type Filters = ReturnType<typeof createFilters>

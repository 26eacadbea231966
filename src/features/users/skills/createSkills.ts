import { computed, ref, shallowRef } from 'vue'
import { failureText } from '@/platform/requests/failures'
import { inTime, WORK_MS } from '@/platform/requests/patience'
import { createReading } from '@/platform/requests/reading'
import { searchFor } from '@/text/folded'
import type { Workspace } from '@/workspace'
import type { Skill } from '../contract'

/** A package of the public catalogue. */
export interface SkillSearchResult {
  package: string
  skill_id: string
  repo: string
  url?: string
  installs?: number
}

/** What the agents know how to do, and where more of it is found. */
export function createSkills({ server, toast, users }: Pick<Workspace, 'server' | 'toast' | 'users'>) {
  const skillSearchQuery = ref('')
  const skillScopeFilter = ref('all')
  const selectedSkillDetail = shallowRef<Skill | null>(null)
  const skillsActiveTab = ref<'installed' | 'search'>('installed')
  const onlineSkillsQuery = ref('')
  const installingPackage = ref('')

  const { answer, isReading, hasFailed, read } = createReading((query: string) =>
    server.post<{ results?: SkillSearchResult[] }>('/api/skills/search', { query }, inTime()),
  )
  const onlineSkillsResults = computed(() => (isReading.value ? [] : (answer.value?.results ?? [])))

  const filteredSkills = computed(() => {
    const scope = skillScopeFilter.value
    const isMeant = searchFor(skillSearchQuery.value)
    return users.skillsList.value.filter(
      (skill) =>
        (scope === 'all' || skill.scope === scope || skill.all_scopes?.includes(scope)) &&
        isMeant(skill.name, skill.title, skill.description),
    )
  })

  const installed = createReading(() => server.get<{ skills?: Skill[] }>('/api/skills', inTime()))
  async function fetchSkills() {
    users.skillsLoading.value = true
    const reply = await installed.read()
    users.skillsLoading.value = installed.isReading.value
    if (reply?.ok) users.skillsList.value = reply.body?.skills ?? []
    else if (reply?.status === 0) console.warn('Skills fetch failed:', 'yanıt gelmedi')
  }

  async function searchOnlineSkills() {
    const query = onlineSkillsQuery.value.trim()
    if (!query) return
    const reply = await read(query)
    const failed = { otherwise: 'Katalogda arama yapılamadı.', before: '⚠️ ' }
    if (reply && !reply.ok) toast.showGuideToast(failureText(reply, failed))
  }

  async function installSkill(name: string) {
    if (installingPackage.value) return
    installingPackage.value = name
    const reply = await server.post('/api/skills/install', { package: name, scope: 'workspace' }, inTime(WORK_MS))
    const isDone = toast.tellOutcome(reply, '', { otherwise: 'Yetenek yüklenemedi.', before: '⚠️ ' })
    await fetchSkills()
    if (isDone) skillsActiveTab.value = 'installed'
    installingPackage.value = ''
  }

  return {
    skillSearchQuery,
    skillScopeFilter,
    selectedSkillDetail,
    skillsActiveTab,
    onlineSkillsQuery,
    onlineSkillsResults,
    isSearchingOnlineSkills: isReading,
    hasSearchFailed: hasFailed,
    installingPackage,
    filteredSkills,
    isInstalledUnknown: installed.hasFailed,
    fetchSkills,
    searchOnlineSkills,
    installSkill,
  }
}

import { personas } from '../seed/agents/personas'
import { defaultPersona } from '../seed/agents/defaultPersona'
import { avatars } from '../seed/avatars'
import type { AgentPersona, PersonaSeed, RelatedTaskStatus } from './persona'
import { getSkillsForAgent } from './skills'

const badge = (colour: string) => `bg-${colour}-500/15 text-${colour}-300 border-${colour}-500/30`

const statusClasses: Record<RelatedTaskStatus, string> = {
  'Tamamlandı (✓)': badge('emerald'),
  'Aktif Nöbet': badge('sky'),
  'Canlı Takip': badge('amber'),
  Hazır: badge('indigo'),
}

/** Made anew each time: what becomes of a shown record never reaches the next one. */
export function createPersona(id: string): AgentPersona | null {
  const seed = personas.find((candidate) => candidate.id === id)
  return seed ? personaOf(seed) : null
}

export function createDefaultPersona(): AgentPersona {
  const { projectMission } = personas.find(({ id }) => id === defaultPersona.id)!
  return structuredClone({ ...defaultPersona, projectMission })
}

function personaOf(seed: PersonaSeed): AgentPersona {
  const skills = seed.skills ?? getSkillsForAgent(seed.name.toLocaleLowerCase('tr')).skills
  return {
    id: seed.id,
    name: seed.name,
    avatar: avatars[seed.name],
    level: seed.level ?? 'L4 Uzman',
    title: seed.title,
    dept: seed.dept,
    status: 'active',
    activeTask: seed.activeTask,
    progress: seed.progress,
    skills: [...skills],
    tools: [...skills],
    projectMission: seed.projectMission,
    systemPromptSample: seed.systemPromptSample ?? `${seed.title}.`,
    recentLogs: seed.recentLogs.map(([time, text]) => ({ time, text })),
    relatedTasks: seed.relatedTasks.map(([code, name, status, desc]) => ({
      code,
      name,
      status,
      statusClass: statusClasses[status],
      desc,
    })),
  }
}

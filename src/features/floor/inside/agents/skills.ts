import { skillProfiles } from '../seed/agents/skillProfiles'

export interface AgentSkillProfile {
  skills: string[]
  skillDesc: string
  capabilities: string[]
}

export interface SkillProfileSeed extends AgentSkillProfile {
  /** The words that name the agent, in small letters. */
  keys: string[]
}

/** What each agent can do, by the words that name it. */
export const AGENT_SKILLS_MAP: ReadonlyMap<string, AgentSkillProfile> = new Map(
  skillProfiles.flatMap(({ keys, ...profile }) => keys.map((key) => [key, profile] as const)),
)

const anybodysSkills = ['Sistem Operasyonu', 'İş Mantığı İcrası', 'Süreç Yönetimi', 'Doğrulama']

/** The profile of the agent whom a text names. Where it names several, the first of the map counts. */
export function getSkillsForAgent(agent?: string | null): AgentSkillProfile {
  if (!agent) return nobodysProfile()
  const text = agent.toLowerCase()
  for (const [key, profile] of AGENT_SKILLS_MAP) if (text.includes(key)) return profile
  return strangersProfile(agent)
}

const nobodysProfile = (): AgentSkillProfile => ({
  skills: [...anybodysSkills],
  skillDesc: 'İş akışı adımının otonom icrasını ve operasyonel kalite kontrolünü üstlenir.',
  capabilities: [
    '7 bölümlü iş standardına uygun otonom icra yapar.',
    'Girdi ve çıktı belgelerini doğrulama kapılarından geçirir.',
    'İstisnaları ve hata kayıtlarını denetim kütüğüne işler.',
  ],
})

const strangersProfile = (agent: string): AgentSkillProfile => ({
  skills: [...anybodysSkills],
  skillDesc: `${agent} tarafından ilgili iş akışının icrası ve operasyonel kalite kontrolü yürütülür.`,
  capabilities: [
    `${agent} sorumluluğunda otonom süreç icrası yapılır.`,
    'Kalite ve güvenlik ölçütlerine tam uyum sağlanır.',
    'Operasyon çıktıları sistem kütüğüne mühürlenir.',
  ],
})

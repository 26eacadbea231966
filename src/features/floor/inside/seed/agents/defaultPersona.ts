/*
 * Holds one fixed persona record whose type leaves out projectMission, so code that needs a full
 * AgentPersona must add it; the id matches the 'kutay' entries in personas and missions.
 */
import type { AgentPersona } from '../../agents/persona'

/**
 * Both skills and tools below refer to this one array, so an in-place change through either field
 * shows in the other.
 */
const skills = ['SPIN Selling', 'CAC/LTV', 'Pazar Konsepti', 'FastMCP']

/** Whom the drawer shows before anybody is selected; his mission is that of the cast's Kutay. */
export const defaultPersona: Omit<AgentPersona, 'projectMission'> = {
  id: 'kutay',
  name: 'Kutay',
  avatar: '🧭',
  level: 'L4 Otonom',
  title: 'Genel Koordinatör & Baş Çözüm Mimarı',
  dept: 'Yönetim & Strateji',
  status: 'active',
  activeTask: 'İş modeli, müşteri edinme maliyeti ve yaşam boyu değer hesabını departmanlarla eşgüdümlüyor.',
  progress: 92,
  skills,
  tools: skills,
  systemPromptSample:
    "Sen Tovin'in baş stratejisti Kutay'sın. Bütün girişimlerin mimarisini, değer önerisini ve departmanlar arası işleyişini yönetirsin.",
  recentLogs: [
    { time: '14:02', text: "Pendro'nun toptan fiyat ve satış hunisi planını güncelledi." },
    { time: '13:45', text: "KuloTerin'in ilk şehir açılışı için sorumluları belirledi." },
  ],
}

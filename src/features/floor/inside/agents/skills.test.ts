import { expect, it } from 'vitest'
import { AGENT_SKILLS_MAP, getSkillsForAgent } from './skills'

it.each([
  ['Görkem (Keşif)', 'görkem'],
  ['GÖRKEM', 'görkem'],
  ['Kutay & Görkem', 'görkem'],
  ['Mete & Demir (CTO)', 'demir'],
  ['Batı & Pars', 'pars'],
  ['Doğan & Batı', 'batı'],
  ['Laboratuvar', 'bora'],
  ['ISIL', 'ışıl'],
  ['Ilter', 'ilter'],
  ['Bati', 'batı'],
])('finds in "%s" the profile of %s', (text, key) => {
  expect(getSkillsForAgent(text)).toBe(AGENT_SKILLS_MAP.get(key))
})

it.each(['gorkem', 'Işıl (Tasarım)', 'İlter (3D/Uzamsal)', 'Umay Ana (Önyüz Mimarisi)'])(
  'describes "%s" in general words',
  (text) => {
    const profile = getSkillsForAgent(text)
    expect(profile.skillDesc.startsWith(text) && profile.capabilities[0]!.startsWith(text)).toBe(true)
    expect(getSkillsForAgent(text)).not.toBe(profile)
  },
)

it('describes the work itself where nobody is named', () => {
  expect(getSkillsForAgent('').skills).toEqual(getSkillsForAgent('Sinan').skills)
  expect(getSkillsForAgent(null).capabilities).toHaveLength(3)
})

/*
 * Lists, searches and installs skills. Search and install read the fixed catalogue in offered; an
 * installed package becomes a record on the skills shelf, which the list route puts before the
 * built-in ones. Everybody may read the list, while the other two routes carry a setting of their
 * own.
 */
import { Type } from 'typebox'
import type { Skill } from '../../src/features/users/contract.ts'
import { type Api, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import installed from './installed.json' with { type: 'json' }
import offered from './offered.json' with { type: 'json' }
import { forConnections, forEverybody } from '../users/forWhom.ts'

/**
 * The pattern demands one character that is not white space, so a search has at least one word.
 */
const Search = Type.Object({ query: Type.String({ pattern: '\\S', maxLength: 300 }) })
const Install = Type.Object({ package: Type.String({ maxLength: 300 }), scope: Type.Literal('workspace') })

/** What the agents know how to do. The public catalogue is a handful of packages that this server brings along. */
export function skillRoutes(app: Api, { records }: Company) {
  const added = records.shelf<Skill>('skills')

  app.get('/api/skills', { config: forEverybody }, () => ({ skills: [...added.list(), ...installed] }))

  app.post('/api/skills/search', { config: forConnections, schema: { body: Search } }, (request) => {
    const words = request.body.query.toLowerCase().split(/\s+/).filter(Boolean)
    // One matching word is enough, and parts of words count: "pdf report" finds packages that
    // mention either.
    const isMeant = (text: string) => words.some((word) => text.toLowerCase().includes(word))
    return {
      results: offered
        .filter(({ skill_id, description }) => isMeant(`${skill_id} ${description}`))
        .map(({ description: _description, ...hit }) => hit),
    }
  })

  app.post('/api/skills/install', { config: forConnections, schema: { body: Install } }, (request) => {
    const hit = offered.find((one) => one.package === request.body.package)
    if (!hit) throw new Refusal(404, 'Bu paket katalogda bulunamadı.')
    const { skill_id: name, description } = hit
    // The key is the skill_id, not the package name that the request sent.
    added.put(name, {
      name,
      title: name.replaceAll('-', ' '),
      description,
      icon: '🧩',
      scope: 'workspace',
      all_scopes: ['workspace'],
      scope_label: 'Çalışma Alanı',
      content: `# ${name}\n\n${description}\n`,
      skill_md_path: `/root/projects/tovin/.agents/skills/${name}/SKILL.md`,
    })
    return { ok: true }
  })
}

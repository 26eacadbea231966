/*
 * Plays the source host with a fixed list of repositories, of which copies can be made and
 * renewed. The stored state holds the account, the masked token and the number of renewals, but
 * not which repositories are cloned: that is read from the company's projects by path. Cloning
 * therefore means adding a project, and listing and pulling look for it there. The two slow routes
 * wait first and then read what they are about to change.
 */
import { setTimeout } from 'node:timers/promises'
import { Type } from 'typebox'
import type { GithubAccount, GithubRepo } from '../../src/wire/connections/github.ts'
import { type Api, Id, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { storedState } from './storedState.ts'
import { checkSecret, maskSecret } from './secrets.ts'
import { forConnections, forEverybody } from '../users/forWhom.ts'

const Connect = Type.Object({ token: Type.String({ maxLength: 500 }) })
const Clone = Type.Object({ full_name: Id, target_name: Type.String({ pattern: '^[\\w.-]{1,100}$' }) })
const Pull = Type.Object({ repo_name: Id })

interface Link {
  /**
   * Its presence is what counts as being linked; there is no separate flag.
   */
  account?: GithubAccount
  token_masked?: string
  /** How often each copy has been renewed. */
  pulls: Record<string, number>
}

const TAKES_MS = 900
const owner = 'orvel-ornek'

/**
 * The rows mix strings and booleans, so each cell has the union type and needs a cast below. Ids
 * follow the position, 7001 to 7005, so a new row belongs at the end if the others are to keep
 * theirs.
 */
const repos: GithubRepo[] = [
  ['tovin', 'TypeScript', 'Ajan çalışma alanının istemcisi', true],
  ['pendro', 'Python', 'Toptan satış portalı: siparişler, rotalar, soğuk zincir', true],
  ['rota-planlayici', 'Rust', 'Dağıtım rotalarını gece hesaplayan küçük servis', true],
  ['fatura-sablonlari', 'HTML', '', false],
  ['eski-denemeler-ve-taslaklar-arsivi-2019-2023', '', 'Uzun zamandır dokunulmadı, silinmeden önce bakılacak', true],
].map(([name, language, description, isPrivate], place) => ({
  id: 7001 + place,
  name: name as string,
  full_name: `${owner}/${name}`,
  description: description as string,
  language: language as string,
  private: isPrivate as boolean,
}))

/** The source hosting service. A repository that is cloned becomes a project. */
export function githubRoutes(app: Api, company: Company) {
  const { pace, projects } = company
  const state = storedState(company, 'github', (): Link => ({ pulls: {} }))
  const pathOf = (name: string) => `/root/projects/${name}`
  // A project whose path matches counts as the copy, whoever added it. Once it is gone from the
  // list, the name is free to be cloned again.
  const isCloned = (name: string) => projects.list().some(({ path }) => path === pathOf(name))
  // At speed 3 the wait is 300 ms. A speed of 0 is taken as 1, which avoids dividing by zero.
  const work = () => setTimeout(TAKES_MS / (pace.speed || 1))

  function requireLink() {
    if (!state.get().account) throw new Refusal(409, 'GitHub hesabı bağlı değil.')
  }

  app.get('/api/connections/github/status', { config: forEverybody }, () => {
    // Picks out the account, so the masked token stays on the server.
    const { account } = state.get()
    return { connected: Boolean(account), account }
  })

  app.post('/api/connections/github/connect', { config: forConnections, schema: { body: Connect } }, ({ body }) => {
    // Trimmed first, so that blanks caught while pasting neither count towards the length nor end
    // up in the mask. The token itself goes no further than `maskSecret`.
    const token = checkSecret(body.token.trim(), 'GitHub bu anahtarı kabul etmedi: süresi dolmuş veya iptal edilmiş.')
    const account = {
      login: owner,
      name: 'Orvel Örnek',
      email: 'orvel@tovin.example',
      avatar_url: '/agent-avatars/demir.svg',
      html_url: `https://github.com/${owner}`,
      public_repos: repos.filter((repo) => !repo.private).length,
      private_repos: repos.filter((repo) => repo.private).length,
    }
    state.change({ account, token_masked: maskSecret(token) })
    return { account, message: `GitHub hesabı bağlandı: @${owner}` }
  })

  app.post('/api/connections/github/disconnect', { config: forConnections }, () => {
    state.forget()
    return { ok: true }
  })

  app.get('/api/connections/github/repos', { config: forEverybody }, () => {
    requireLink()
    return {
      repos: repos.map((repo) => {
        const is_cloned = isCloned(repo.name)
        // For a repository without a copy the path is undefined and so drops out of the JSON.
        return { ...repo, is_cloned, target_path: is_cloned ? pathOf(repo.name) : undefined }
      }),
    }
  })

  app.post('/api/connections/github/clone', { config: forConnections, schema: { body: Clone } }, async ({ body }) => {
    requireLink()
    const repo = repos.find(({ full_name }) => full_name === body.full_name)
    if (!repo) throw new Refusal(404, 'Bu hesapta böyle bir depo yok.')
    await work()
    // Must stay after the wait. Of two clones started together, the second then sees the project
    // the first has added; checked earlier, both would find the place free. Nothing is awaited
    // between this check and the adding.
    if (isCloned(body.target_name)) throw new Refusal(409, `${pathOf(body.target_name)} dizini zaten dolu.`)
    projects.add({ name: body.target_name, path: pathOf(body.target_name), icon: '📦', description: repo.description })
    return { ok: true }
  })

  app.post('/api/connections/github/pull', { config: forConnections, schema: { body: Pull } }, async ({ body }) => {
    requireLink()
    const { repo_name } = body
    if (!isCloned(repo_name)) throw new Refusal(404, 'Bu deponun sunucuda bir kopyası yok.')
    await work()
    // Read after the wait, so that a renewal finished in the meantime is counted and not
    // overwritten by an older copy of the record.
    const { pulls } = state.get()
    const count = (pulls[repo_name] ?? 0) + 1
    state.change({ pulls: { ...pulls, [repo_name]: count } })
    // The first renewal brings a commit; from the second on (count 2 and up) there is nothing new.
    return count === 1 ? { last_commit: 'a41c9e2 Soğuk zincir uyarıları eklendi' } : { output: 'Already up to date.' }
  })
}

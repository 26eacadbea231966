import type { GithubAccount, GithubRepo } from '@/wire/connections/github'
import type { Workspace } from '@/workspace'
import { createStatusRead } from '../actions/createStatusRead'

/** Keeps what other features know of the source hosting service. */
export function createGithubReading(workspace: Pick<Workspace, 'connections' | 'server'>) {
  const { githubConnected, githubAccount, githubRepos } = workspace.connections
  const account = createStatusRead<{ connected?: boolean; account?: GithubAccount }>(
    workspace,
    '/api/connections/github/status',
    {
      complaint: 'GitHub status check error:',
      apply(reply) {
        githubConnected.value = reply.connected === true
        githubAccount.value = reply.account ?? null
      },
    },
  )
  const repos = createStatusRead<{ repos?: GithubRepo[] }>(workspace, '/api/connections/github/repos', {
    complaint: 'Fetch repos error:',
    apply: (reply) => (githubRepos.value = reply.repos ?? []),
  })
  return {
    fetchGithubStatus: account.read,
    knowledge: account.knowledge,
    applyGithubStatus: account.apply,
    isCheckingGithub: account.isReading,
    fetchGithubRepos: repos.read,
    applyGithubRepos: repos.apply,
    hasMissedGithubRepos: repos.hasFailed,
    loadingGithubRepos: repos.isReading,
  }
}

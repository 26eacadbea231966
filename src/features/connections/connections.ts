import { ref } from 'vue'
import { repositories } from '@/config/repositories'
import { later, offer } from '@/platform/later'
import type { Project } from '@/wire/projects'
import type { Workspace } from '@/workspace'
import type { Connections } from './contract'

export function createTovinConnectionsModule(workspace: Pick<Workspace, 'insideOf'>): Connections {
  const services = later(async () => workspace.insideOf((await import('./inside')).createServices))
  return {
    githubConnected: ref(false),
    githubAccount: ref(null),
    githubRepos: ref([]),
    getProjectGithubUrl,
    showAccountQuickSwitch: ref(false),
    connectionsTabOpenings: ref(0),
    quotaSwitchData: ref(null),
    showQuotaSwitchModal: ref(false),
    showSwitchDirectiveModal: ref(false),
    showAddGoogleModal: ref(false),
    showAbacusLoginModal: ref(false),
    showDeepSeekKeyModal: ref(false),
    incomingReduzCall: ref(null),
    ...offer(
      services,
      'fetchAbacusStatus',
      'fetchDeepSeekStatus',
      'fetchGoogleAccounts',
      'fetchGithubStatus',
      'fetchGithubRepos',
      'answerIncomingReduzCall',
      'rejectIncomingReduzCall',
    ),
  }
}

function getProjectGithubUrl(project?: Pick<Project, 'id' | 'github_repo'> | null): string {
  const { host, byProject, fallback } = repositories
  if (!project) return fallback
  const named = project.github_repo
  if (named) return /^https?:\/\//.test(named) ? named : `${host}${named}`
  return byProject[project.id] ?? fallback
}

import type { Workspace } from '@/workspace'
import { createAbacus } from './abacus/createAbacus'
import { createDeepSeek } from './deepseek/createDeepSeek'
import { createGoogleAccounts } from './googleAccounts/createGoogleAccounts'
import type { Connections, GithubAccount, GithubRepo } from './contract'

/** Asks for the state of the connected services, and does what the owner decides about them. */
export function createServices(workspace: Workspace) {
  const { githubConnected, githubAccount, githubRepos, incomingReduzCall } = workspace.connections

  async function read<Body extends object>(path: string): Promise<Body | null> {
    const { ok, status, body } = await workspace.server.get<Body>(path)
    if (status === 0) console.warn(`${path}:`, 'yanıt gelmedi')
    return ok ? body : null
  }

  async function fetchGithubStatus() {
    const reply = await read<{ connected?: boolean; account?: GithubAccount }>('/api/connections/github/status')
    if (!reply) return
    githubConnected.value = reply.connected === true
    githubAccount.value = reply.account ?? null
  }

  async function fetchGithubRepos() {
    const reply = await read<{ repos?: GithubRepo[] }>('/api/connections/github/repos')
    if (reply) githubRepos.value = reply.repos ?? []
  }

  function answerIncomingReduzCall() {
    const caller = incomingReduzCall.value?.remote_display_name
    incomingReduzCall.value = null
    workspace.screens.switchMainScreen('crm')
    if (caller) workspace.toast.showGuideToast(`📞 ${caller} görüşmesi CRM ekranına alındı.`)
  }

  function rejectIncomingReduzCall() {
    const call = incomingReduzCall.value
    incomingReduzCall.value = null
    if (!call?.call_id || call.source_channel !== 'telegram') return
    void workspace.server.post(`/api/reduz/telegram/calls/${encodeURIComponent(call.call_id)}/reject`)
  }

  return {
    fetchAbacusStatus: workspace.insideOf(createAbacus).fetchAbacusStatus,
    fetchDeepSeekStatus: workspace.insideOf(createDeepSeek).fetchDeepSeekStatus,
    fetchGoogleAccounts: workspace.insideOf(createGoogleAccounts).fetchGoogleAccounts,
    fetchGithubStatus,
    fetchGithubRepos,
    answerIncomingReduzCall,
    rejectIncomingReduzCall,
  } satisfies Partial<Connections>
}

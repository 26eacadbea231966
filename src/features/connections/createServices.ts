import type { Workspace } from '@/workspace'
import { createStatusRead } from './actions/createStatusRead'
import type { Connections, GithubAccount, GithubRepo, ProviderAccount } from './contract'

interface Neighbours extends Pick<Workspace, 'connections' | 'server' | 'toast'> {
  screens: Pick<Workspace['screens'], 'switchMainScreen'>
}

/** Asks for the state of the connected services, and does what the owner decides about them. */
export function createServices(workspace: Neighbours) {
  const { googleAccounts, activeGoogleAccount, githubConnected, githubAccount, githubRepos } = workspace.connections
  const { quotaSwitchData, showQuotaSwitchModal, isQuotaSwitching, incomingReduzCall } = workspace.connections

  async function read<Body extends object>(path: string): Promise<Body | null> {
    const { ok, status, body } = await workspace.server.get<Body>(path)
    if (status === 0) console.warn(`${path}:`, 'yanıt gelmedi')
    return ok ? body : null
  }

  async function fetchGoogleAccounts() {
    const reply = await read<{ accounts?: ProviderAccount[]; active_account?: ProviderAccount | null }>(
      '/api/accounts/google',
    )
    if (!reply) return
    googleAccounts.value = reply.accounts ?? []
    activeGoogleAccount.value = reply.active_account ?? googleAccounts.value.find((one) => one.is_active) ?? null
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

  async function confirmQuotaSwitchAction() {
    const request = quotaSwitchData.value
    if (!request?.target_account || isQuotaSwitching.value) return
    isQuotaSwitching.value = true
    const reply = await workspace.server.post<{ message?: string }>('/api/accounts/google/confirm-quota-switch', {
      account_id: request.target_account.id,
      conversation_id: request.conversation_id,
      task_db_id: request.task_db_id,
    })
    isQuotaSwitching.value = false
    const done = `⚡ ${reply.body?.message || 'Hesap başarıyla değiştirildi ve görev devam ettiriliyor.'}`
    const failed = { otherwise: 'Geçiş yapılamadı.', before: '⚠️ Hata: ', unanswered: '⚠️ Bağlantı hatası: ' }
    if (!workspace.toast.tellOutcome(reply, done, failed)) return
    if (quotaSwitchData.value === request) showQuotaSwitchModal.value = false
    void fetchGoogleAccounts()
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
    fetchAbacusStatus: createStatusRead(workspace, '/api/accounts/abacus').read,
    fetchDeepSeekStatus: createStatusRead(workspace, '/api/accounts/deepseek').read,
    fetchGoogleAccounts,
    fetchGithubStatus,
    fetchGithubRepos,
    confirmQuotaSwitchAction,
    answerIncomingReduzCall,
    rejectIncomingReduzCall,
  } satisfies Partial<Connections>
}

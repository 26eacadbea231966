import type { Workspace } from '@/workspace'
import { createAbacus } from './abacus/createAbacus'
import { byStatus, createAction, type ServiceNeighbours } from './actions/createAction'
import { createDeepSeek } from './deepseek/createDeepSeek'
import { createGoogleAccounts } from './googleAccounts/createGoogleAccounts'
import type { Connections } from './contract'
import { createGithubReading } from './github/createGithubReading'

/** Asks for the state of the connected services, and does what the owner decides about them. */
export function createServices(
  workspace: ServiceNeighbours & Pick<Workspace, 'connections' | 'insideOf' | 'overlays' | 'screens'>,
) {
  const { incomingReduzCall } = workspace.connections
  const github = workspace.insideOf(createGithubReading)

  function answerIncomingReduzCall() {
    const caller = incomingReduzCall.value?.remote_display_name
    incomingReduzCall.value = null
    void workspace.overlays.clearPage()
    workspace.screens.switchMainScreen('crm')
    if (caller) workspace.toast.showGuideToast(`📞 ${caller} görüşmesi CRM ekranına alındı.`)
  }

  const rejecting = createAction<string>(workspace, {
    address: (id) => `/api/reduz/telegram/calls/${encodeURIComponent(id)}/reject`,
    concerns: (id) => id,
    takesNothing: true,
    succeeded: byStatus,
    failed: { otherwise: 'Sunucu bir neden bildirmedi.', before: 'Çağrı reddedilemedi: ', unanswered: 'Çağrı: ' },
  })

  function rejectIncomingReduzCall() {
    const call = incomingReduzCall.value
    incomingReduzCall.value = null
    if (call?.call_id && call.source_channel === 'telegram') void rejecting.run(call.call_id)
  }

  return {
    fetchAbacusStatus: workspace.insideOf(createAbacus).fetchAbacusStatus,
    fetchDeepSeekStatus: workspace.insideOf(createDeepSeek).fetchDeepSeekStatus,
    fetchGoogleAccounts: workspace.insideOf(createGoogleAccounts).fetchGoogleAccounts,
    fetchGithubStatus: github.fetchGithubStatus,
    fetchGithubRepos: github.fetchGithubRepos,
    answerIncomingReduzCall,
    rejectIncomingReduzCall,
  } satisfies Partial<Connections>
}

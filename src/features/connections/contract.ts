import type { Ref } from 'vue'
import type { GithubAccount, GithubRepo } from '@/wire/connections/github'
import type { ChatEventOf } from '@/wire/events'
import type { Project } from '@/wire/projects'

export type QuotaSwitchRequest = ChatEventOf<'quota_switch_required'>
export type IncomingCall = ChatEventOf<'reduz_incoming_call'>

/**
 * The owner's accounts at outside services. The server keeps them; this feature shows what it reports. A reading that
 * fails leaves everything as it was.
 */
export interface Connections {
  fetchGoogleAccounts(): Promise<void>
  fetchAbacusStatus(): Promise<void>
  fetchDeepSeekStatus(): Promise<void>
  githubConnected: Ref<boolean>
  githubAccount: Ref<GithubAccount | null>
  githubRepos: Ref<GithubRepo[]>
  fetchGithubStatus(): Promise<void>
  fetchGithubRepos(): Promise<void>
  /** The address of a project's source code. */
  getProjectGithubUrl(project?: Pick<Project, 'id' | 'github_repo'> | null): string

  showAccountQuickSwitch: Ref<boolean>
  /** Rises each time the connections tab of the settings is opened: its sections fold and read their services. */
  connectionsTabOpenings: Ref<number>

  /** An account has used up its quota: its task may go on under another one. */
  quotaSwitchData: Ref<QuotaSwitchRequest | null>
  showQuotaSwitchModal: Ref<boolean>
  /** A task runs while the account is to change. */
  showSwitchDirectiveModal: Ref<boolean>
  showAddGoogleModal: Ref<boolean>
  showAbacusLoginModal: Ref<boolean>
  showDeepSeekKeyModal: Ref<boolean>

  /** The call that rings now. */
  incomingReduzCall: Ref<IncomingCall | null>
  /** Hands the call to the CRM screen. */
  answerIncomingReduzCall(): void
  rejectIncomingReduzCall(): void
}

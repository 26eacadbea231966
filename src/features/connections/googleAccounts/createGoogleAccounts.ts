import { computed, ref } from 'vue'
import type { ProviderAccount, ProviderAccounts, SwitchDirective } from '@/wire/connections/providerAccounts'
import type { Workspace } from '@/workspace'
import { createAction, type ServiceNeighbours } from '../actions/createAction'
import { createStatusRead } from '../actions/createStatusRead'
import type { QuotaSwitchRequest } from '../contract'

const root = '/api/accounts/google'
const ASK_LIMIT_MS = 10_000

export const nameOfAccount = ({ name, label }: Pick<ProviderAccount, 'name' | 'label'>) =>
  name || label || 'Google Hesabı'

/** The accounts at the AI provider under which the agents work, and the change from one to another. */
export function createGoogleAccounts(workspace: ServiceNeighbours & Pick<Workspace, 'connections'>) {
  const { connections, server } = workspace
  const { showAddGoogleModal, showSwitchDirectiveModal, quotaSwitchData, showQuotaSwitchModal } = connections

  const {
    status,
    knowledge,
    isReading,
    read: fetchGoogleAccounts,
  } = createStatusRead<ProviderAccounts>(workspace, root, { apply: closeAnsweredQuestion })
  const googleAccounts = computed(() => status.value?.accounts ?? [])
  const activeGoogleAccount = computed(
    () => status.value?.active_account ?? googleAccounts.value.find(({ is_active }) => is_active) ?? null,
  )

  /** Somebody has answered while this device was out of reach: the agents work under another account by now. */
  function closeAnsweredQuestion() {
    const { current_account } = quotaSwitchData.value ?? {}
    const isMeant = (account: ProviderAccount) => nameOfAccount(account) === nameOfAccount(current_account!)
    const usedUp = current_account && googleAccounts.value.find(isMeant)
    if (usedUp && activeGoogleAccount.value && usedUp.id !== activeGoogleAccount.value.id)
      showQuotaSwitchModal.value = false
  }

  const targetSwitchAccountId = ref<string | null>(null)
  const switchDirectiveChoice = ref<SwitchDirective>('graceful')
  const isAskingForTask = ref(false)
  const switchFailed = { before: '⚠️ Hata: ', unanswered: '⚠️ Bağlantı hatası: ' }

  const switching = createAction<{ account_id: string; directive: SwitchDirective }>(workspace, {
    address: `${root}/switch`,
    body: (choice) => choice,
    takesPlainText: true,
    done: (body) => `⚡ ${body?.message || 'Hesap başarıyla değiştirildi.'}`,
    failed: { ...switchFailed, otherwise: 'Hesap değiştirilemedi.' },
    read: fetchGoogleAccounts,
  })
  const isSwitchingAccount = computed(() => isAskingForTask.value || switching.isBusy.value)

  /** Switches at once, unless a task runs: then the owner says what becomes of it. */
  async function requestSwitchAccount(accountId: string) {
    if (isSwitchingAccount.value) return
    targetSwitchAccountId.value = accountId
    isAskingForTask.value = true
    const signal = AbortSignal.timeout(ASK_LIMIT_MS)
    const { ok, body } = await server.get<{ has_active_task?: boolean }>('/api/accounts/active-task', { signal })
    isAskingForTask.value = false
    if (!ok) console.warn('[Accounts] Nobody knows whether a task runs.')
    if (ok && body?.has_active_task) showSwitchDirectiveModal.value = true
    else await switching.run({ account_id: accountId, directive: 'graceful' })
  }

  async function confirmSwitchAccount() {
    const account_id = targetSwitchAccountId.value
    if (!account_id) return
    showSwitchDirectiveModal.value = false
    await switching.run({ account_id, directive: switchDirectiveChoice.value })
  }

  const goingOn = createAction<QuotaSwitchRequest | null>(workspace, {
    address: `${root}/confirm-quota-switch`,
    lacks: (request) => !request?.target_account,
    body: (request) => ({
      account_id: request!.target_account!.id,
      conversation_id: request!.conversation_id,
      task_db_id: request!.task_db_id,
    }),
    takesPlainText: true,
    done: (body) => `⚡ ${body?.message || 'Hesap başarıyla değiştirildi ve görev devam ettiriliyor.'}`,
    failed: { ...switchFailed, otherwise: 'Geçiş yapılamadı.' },
    // Meanwhile another account may have run out, and asks in its turn.
    apply: (_, request) => void (quotaSwitchData.value === request && (showQuotaSwitchModal.value = false)),
    read: fetchGoogleAccounts,
  })

  const googleOAuthUrl = ref('')
  const hasNoOAuthUrl = ref(false)
  const addGoogleAuthCode = ref('')
  const addGoogleLabel = ref('')
  const addGoogleError = ref('')

  async function fetchOAuthUrl() {
    hasNoOAuthUrl.value = false
    // One from an earlier opening has expired.
    googleOAuthUrl.value = ''
    const signal = AbortSignal.timeout(ASK_LIMIT_MS)
    const { ok, body } = await server.get<{ auth_url?: string }>(`${root}/oauth-url`, { signal })
    if (ok) googleOAuthUrl.value = body?.auth_url ?? ''
    hasNoOAuthUrl.value = !googleOAuthUrl.value
  }

  /** What was typed is still there after a step back; it goes once it is used or called off. */
  function openAddGoogleAccountModal() {
    addGoogleError.value = ''
    showAddGoogleModal.value = true
    void fetchOAuthUrl()
  }

  function finishAddingAccount() {
    addGoogleAuthCode.value = addGoogleLabel.value = ''
    showAddGoogleModal.value = false
  }

  const adding = createAction(workspace, {
    address: `${root}/add`,
    lacks: () => !addGoogleAuthCode.value.trim(),
    body: () => ({ label: addGoogleLabel.value || null, ...readAuthCode(addGoogleAuthCode.value.trim()) }),
    done: (body) => `✅ ${body?.message || 'Google hesabı başarıyla bağlandı!'}`,
    failed: { otherwise: 'Hesap eklenemedi.', unanswered: 'Bağlantı hatası: ' },
    error: addGoogleError,
    isOnShow: () => showAddGoogleModal.value,
    apply: finishAddingAccount,
    read: fetchGoogleAccounts,
  })

  return {
    knowledge,
    isReadingAccounts: isReading,
    googleAccounts,
    activeGoogleAccount,
    fetchGoogleAccounts,
    targetSwitchAccountId,
    switchDirectiveChoice,
    isSwitchingAccount,
    requestSwitchAccount,
    confirmSwitchAccount,
    isQuotaSwitching: goingOn.isBusy,
    confirmQuotaSwitchAction: () => goingOn.run(quotaSwitchData.value),
    googleOAuthUrl,
    hasNoOAuthUrl,
    fetchOAuthUrl,
    addGoogleAuthCode,
    addGoogleLabel,
    addGoogleError,
    isSubmittingGoogleAccount: adding.isBusy,
    openAddGoogleAccountModal,
    finishAddingAccount,
    submitAddGoogleAccount: adding.run,
  }
}

/** What was pasted is the code that the provider shows, or the record that its tool writes. */
export function readAuthCode(text: string): { code: string } | { token_json: object } {
  if (text.startsWith('{') && text.endsWith('}'))
    try {
      return { token_json: JSON.parse(text) }
    } catch {
      // Then the server says what is wrong with it.
    }
  return { code: text }
}

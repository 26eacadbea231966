import { ref } from 'vue'
import { copyTextWithFallback } from '@/platform/clipboard'
import type { Workspace } from '@/workspace'
import { createAction, saysOk, type ServiceNeighbours } from '../actions/createAction'
import { createZoho } from './createZoho'

export const mailboxScopes = 'ZohoMail.accounts.ALL,ZohoMail.messages.ALL,ZohoMail.folders.ALL'

/** Links one more mailbox of the organisation, with what belongs to it alone. */
export function createMailboxLink(workspace: ServiceNeighbours & Pick<Workspace, 'insideOf'>) {
  const { toast } = workspace
  const { fetchZohoMailStatus } = workspace.insideOf(createZoho)
  /** Whose drawer is open. */
  const zohoActiveConnectMailbox = ref('')
  const zohoSecAuthMode = ref<'oauth_api' | 'smtp_imap'>('oauth_api')
  const zohoSecClientId = ref('')
  const zohoSecClientSecret = ref('')
  const zohoSecGrantCode = ref('')
  const zohoSecAppPassword = ref('')
  const zohoSecConnError = ref('')
  const zohoSecScopesCopied = ref(false)

  /** Each drawer begins empty: what was typed for one mailbox opens no other. */
  function openZohoMailboxConnect(address: string) {
    zohoActiveConnectMailbox.value = zohoActiveConnectMailbox.value === address ? '' : address
    for (const field of [zohoSecClientId, zohoSecClientSecret, zohoSecGrantCode, zohoSecAppPassword, zohoSecConnError])
      field.value = ''
    zohoSecScopesCopied.value = false
  }

  async function copyZohoMailboxScopes() {
    zohoSecScopesCopied.value = await copyTextWithFallback(mailboxScopes)
    if (!zohoSecScopesCopied.value) toast.showGuideToast(`📋 Scopes: ${mailboxScopes}`)
  }

  const connect = createAction<string>(workspace, {
    address: '/api/email/zoho/mailboxes/connect',
    lacks: (email) => !email,
    body: (email) => ({
      email,
      auth_mode: zohoSecAuthMode.value,
      client_id: zohoSecClientId.value.trim(),
      client_secret: zohoSecClientSecret.value.trim(),
      grant_code: zohoSecGrantCode.value.trim(),
      app_password: zohoSecAppPassword.value.trim(),
    }),
    succeeded: saysOk,
    failed: { otherwise: 'Posta kutusu bağlanamadı.', unanswered: 'Bağlantı hatası: ' },
    error: zohoSecConnError,
    isOnShow: (email) => zohoActiveConnectMailbox.value === email,
    apply(_, email) {
      if (zohoActiveConnectMailbox.value === email) openZohoMailboxConnect(email)
    },
    read: fetchZohoMailStatus,
    readsFirst: true,
    done: (reply, email) => `✅ ${reply?.message || `${email} bağlandı!`}`,
  })

  return {
    zohoActiveConnectMailbox,
    zohoSecAuthMode,
    zohoSecClientId,
    zohoSecClientSecret,
    zohoSecGrantCode,
    zohoSecAppPassword,
    zohoSecConnError,
    zohoSecScopesCopied,
    openZohoMailboxConnect,
    copyZohoMailboxScopes,
    connectZohoSecondaryMailbox: () => connect.run(zohoActiveConnectMailbox.value),
    isConnectingSecZoho: connect.isBusy,
  }
}

import { computed, ref } from 'vue'
import { companyMail } from '@/config/connections'
import { copyTextWithFallback } from '@/platform/clipboard'
import { plainName } from '@/text/plainName'
import type { ZohoMailStatus } from '@/wire/connections/zoho'
import { createAction, saysOk, type ServiceNeighbours } from '../actions/createAction'
import { createDisconnect } from '../actions/createDisconnect'
import { createStatusRead } from '../actions/createStatusRead'
import { allAddresses, groupByDomain } from './domainGroups'

const { provisioningDomain } = companyMail
const defaultAliases = ['investor', 'info', 'legal', 'team', 'pravim'].map((name) => `${name}@${provisioningDomain}`)
const datacenterOf = ({ imap_server = '', smtp_server = '' }: NonNullable<ZohoMailStatus['account']> = {}) =>
  (['eu', 'com'] as const).find((centre) => [imap_server, smtp_server].some((name) => name.endsWith(`.${centre}`)))
const scopes =
  'ZohoMail.organization.domains.ALL,ZohoMail.organization.accounts.ALL,ZohoMail.accounts.ALL,ZohoMail.messages.ALL'

/** The company's mail organisation: its domains, their mailboxes, the further addresses of each. */
export function createZoho(workspace: ServiceNeighbours) {
  const { toast } = workspace
  const status = createStatusRead<ZohoMailStatus>(workspace, '/api/email/zoho/status')
  const zohoMailData = status.status
  const zohoAuthMode = ref<'smtp_imap' | 'oauth_api' | ''>('smtp_imap')
  const zohoEmailInput = ref(companyMail.mailbox)
  const zohoAppPasswordInput = ref('')
  const zohoClientIdInput = ref(companyMail.clientId)
  const zohoClientSecretInput = ref('')
  const zohoGrantCodeInput = ref('')
  const zohoRefreshTokenInput = ref('')
  const zohoDatacenterInput = ref<'eu' | 'com'>('eu')
  const zohoConnError = ref('')
  const zohoVerifyCodeInput = ref('')
  const zohoTestRecipientInput = ref('')
  const zohoTestAliasInput = ref(defaultAliases[0]!)
  const newZohoAliasInput = ref('')
  const newDomainAliasInputs = ref<Record<string, string>>({})
  const zohoSelectedPendingAliases = ref(defaultAliases)

  const zohoDomainGroups = computed(() => groupByDomain(zohoMailData.value))
  const allZohoSenderEmails = computed(() => allAddresses(zohoDomainGroups.value))

  async function fetchZohoMailStatus() {
    await status.read()
    const { account, client_id, connected, pending_aliases } = zohoMailData.value ?? {}
    // The account's own centre counts, not the one that the form begins with.
    if (connected) zohoDatacenterInput.value = datacenterOf(account) ?? zohoDatacenterInput.value
    if (client_id) zohoClientIdInput.value ||= client_id
    if (pending_aliases?.length && !zohoSelectedPendingAliases.value.length)
      zohoSelectedPendingAliases.value = [...pending_aliases]
  }

  const connect = createAction(workspace, {
    address: '/api/email/zoho/connect',
    lacks() {
      if (zohoAuthMode.value === 'smtp_imap')
        return (
          !(zohoEmailInput.value.trim() && zohoAppPasswordInput.value.trim()) &&
          'Lütfen Zoho e-posta adresinizi ve Uygulama Şifrenizi (App Password) girin.'
        )
      // The server has the secret that belongs to the company's own client.
      if (!zohoClientIdInput.value.trim())
        return 'Lütfen Zoho API Console (Self Client) Client ID ve Client Secret bilgilerini girin.'
      return (
        !(zohoGrantCodeInput.value.trim() || zohoRefreshTokenInput.value.trim()) &&
        'Lütfen Self Client sekmesinden ürettiğiniz Grant Code (Yetki Kodu) veya Refresh Token girin.'
      )
    },
    body: () => ({
      auth_mode: zohoAuthMode.value || 'oauth_api',
      email: zohoEmailInput.value.trim() || companyMail.mailbox,
      app_password: zohoAppPasswordInput.value.trim(),
      client_id: zohoClientIdInput.value.trim(),
      client_secret: zohoClientSecretInput.value.trim(),
      grant_code: zohoGrantCodeInput.value.trim(),
      refresh_token: zohoRefreshTokenInput.value.trim(),
      datacenter: zohoDatacenterInput.value || 'eu',
      primary_domain: companyMail.domain,
    }),
    succeeded: saysOk,
    failed: { otherwise: 'Zoho bağlantısı başarısız.', unanswered: 'Bağlantı hatası: ' },
    error: zohoConnError,
    apply() {
      zohoAppPasswordInput.value = zohoGrantCodeInput.value = ''
    },
    read: fetchZohoMailStatus,
    readsFirst: true,
    done: (reply) => `✅ ${reply?.message || 'Zoho Mail hesabı başarıyla bağlandı!'}`,
  })

  const disconnect = createDisconnect(workspace, {
    address: '/api/email/zoho/disconnect',
    done: '🔒 Zoho Mail bağlantısı güvenle kapatıldı.',
    read: fetchZohoMailStatus,
  })

  const sync = createAction(workspace, {
    address: '/api/email/zoho/sync',
    succeeded: saysOk,
    failed: { otherwise: 'Senkronizasyon başarısız.', before: '⚠️ ', unanswered: '⚠️ Hata: ' },
    done: (reply) => `🔄 ${reply?.message || 'Zoho Organizasyon ve Alias listesi senkronize edildi.'}`,
    read: fetchZohoMailStatus,
  })

  const provision = createAction<string>(workspace, {
    address: '/api/email/zoho/autonomous-provision',
    body: (domain) => ({
      domain,
      create_aliases: false,
      aliases: defaultAliases.map((alias) => alias.replace(provisioningDomain, domain)),
    }),
    succeeded: saysOk,
    failed: { otherwise: 'Otonom kurulum hatası.', before: '⚠️ ', unanswered: '⚠️ Hata: ' },
    done: (reply) =>
      `⚡ ${reply?.message || 'Otonom Zoho + Cloudflare domain kurulumu tamamlandı. Mail kutusu için onayınız bekleniyor.'}`,
    read: fetchZohoMailStatus,
  })

  const approve = createAction(workspace, {
    address: '/api/email/zoho/approve-aliases',
    lacks: () =>
      !zohoSelectedPendingAliases.value.length && '⚠️ Lütfen onaylamak istediğiniz en az bir e-posta adresini seçin.',
    body: () => ({ aliases: zohoSelectedPendingAliases.value }),
    succeeded: saysOk,
    failed: { otherwise: 'Mail adresi oluşturma hatası.', before: '⚠️ ', unanswered: '⚠️ Hata: ' },
    done: (reply) => `✅ ${reply?.message || 'Seçili e-posta adresleri onayınızla oluşturuldu!'}`,
    read: fetchZohoMailStatus,
  })

  function togglePendingZohoAlias(address: string) {
    const chosen = zohoSelectedPendingAliases.value
    zohoSelectedPendingAliases.value = chosen.includes(address)
      ? chosen.filter((one) => one !== address)
      : [...chosen, address]
  }

  const addAlias = createAction<string>(workspace, {
    address: '/api/email/zoho/aliases/add',
    lacks: (alias) => !alias.includes('@') && '⚠️ Lütfen geçerli bir e-posta alias adresi yazın.',
    body: (alias) => ({ alias }),
    succeeded: saysOk,
    failed: { otherwise: 'Alias eklenemedi.', before: '⚠️ Hata: ' },
    apply() {
      newZohoAliasInput.value = ''
    },
    done: (reply) => `✅ ${reply?.message || 'Alias listeye eklendi!'}`,
    read: fetchZohoMailStatus,
  })
  const addZohoAlias = () => addAlias.run(plainName(newZohoAliasInput.value))

  async function addZohoAliasForDomain(domain: string) {
    if (addAlias.isBusy.value) return
    const typed = newDomainAliasInputs.value[domain] ?? ''
    const name = plainName(typed)
    if (!name) {
      toast.showGuideToast('⚠️ Lütfen bir alias adı yazın.')
      return
    }
    newZohoAliasInput.value = name.includes('@') ? name : `${name}@${domain}`
    const isAdded = await addZohoAlias()
    if (isAdded && newDomainAliasInputs.value[domain] === typed) newDomainAliasInputs.value[domain] = ''
  }

  const applyDns = createAction<string>(workspace, {
    address: '/api/email/zoho/apply-cloudflare-dns',
    body: (domain) => ({
      domain,
      verification_code: zohoVerifyCodeInput.value.trim(),
      datacenter: zohoDatacenterInput.value || 'eu',
    }),
    succeeded: saysOk,
    failed: { otherwise: 'DNS kayıtları uygulanamadı.', before: '⚠️ Hata: ' },
    done: (reply) => `🛡️ ${reply?.message || 'Zoho MX ve SPF kayıtları Cloudflare DNS üzerine uygulandı!'}`,
    read: fetchZohoMailStatus,
  })

  const sendTest = createAction<string>(workspace, {
    address: '/api/email/zoho/send-test',
    lacks: (recipient) => !recipient && '⚠️ Lütfen bir test alıcı e-postası girin.',
    body: (recipient) => ({
      recipient,
      from_alias: zohoTestAliasInput.value.trim(),
      subject: 'Dulmo & Tovin Kurumsal E-Posta Testi',
      message: 'Bu test e-postası Tovin Merkezi Zoho Entegrasyonu üzerinden başarıyla gönderilmiştir.',
    }),
    succeeded: saysOk,
    failed: { otherwise: 'E-posta gönderilemedi.', before: '⚠️ Gönderim hatası: ', unanswered: '⚠️ Hata: ' },
    done: (reply) => `🚀 ${reply?.message || 'Test e-postası başarıyla gönderildi!'}`,
  })

  function selectZohoTestSender(address: string) {
    if (!address) return
    zohoTestAliasInput.value = address
    toast.showGuideToast(`✉️ Gönderen olarak seçildi: ${address}`)
  }

  async function copyZohoScopes() {
    const isCopied = await copyTextWithFallback(scopes)
    toast.showGuideToast(
      isCopied ? '📋 Zoho Self-Client Yetki Kodları (Scopes) panoya kopyalandı!' : `📋 Scopes: ${scopes}`,
    )
  }

  return {
    zohoMailData,
    knowledge: status.knowledge,
    isZohoLoading: status.isReading,
    fetchZohoMailStatus,
    zohoDomainGroups,
    allZohoSenderEmails,
    zohoAuthMode,
    zohoEmailInput,
    zohoAppPasswordInput,
    zohoClientIdInput,
    zohoClientSecretInput,
    zohoGrantCodeInput,
    zohoRefreshTokenInput,
    zohoDatacenterInput,
    zohoConnError,
    connectZohoAccount: connect.run,
    isConnectingZoho: connect.isBusy,
    disconnectZohoAccount: disconnect.run,
    copyZohoScopes,
    syncZohoOrganization: sync.run,
    isSyncingZohoOrg: sync.isBusy,
    runZohoAutonomousProvision: (domain = provisioningDomain) => provision.run(domain),
    isRunningZohoAutoProvision: provision.isBusy,
    zohoSelectedPendingAliases,
    togglePendingZohoAlias,
    approveSelectedZohoAliases: approve.run,
    isApprovingZohoAliases: approve.isBusy,
    newZohoAliasInput,
    addZohoAlias,
    newDomainAliasInputs,
    addZohoAliasForDomain,
    isAddingZohoAlias: addAlias.isBusy,
    zohoVerifyCodeInput,
    applyZohoDnsToCloudflare: (domain = provisioningDomain) => applyDns.run(domain),
    isApplyingZohoDns: applyDns.isBusy,
    zohoTestRecipientInput,
    zohoTestAliasInput,
    selectZohoTestSender,
    sendZohoTestEmail: () => sendTest.run(zohoTestRecipientInput.value.trim()),
    isSendingZohoTest: sendTest.isBusy,
  }
}

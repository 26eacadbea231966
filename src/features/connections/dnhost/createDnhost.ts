import { computed, ref } from 'vue'
import { plainName } from '@/text/plainName'
import type { RegistrarStatus } from '@/wire/connections/registrars'
import type { Workspace } from '@/workspace'
import { createAction, saysOk, type ServiceNeighbours } from '../actions/createAction'
import { createDisconnect } from '../actions/createDisconnect'
import { createStatusRead } from '../actions/createStatusRead'
import { createCloudflare } from '../cloudflare/createCloudflare'
import { chooseNameservers } from '../cloudflare/nameservers'

/** The registrar of the company's Greek domains. */
export function createDnhost(workspace: ServiceNeighbours & Pick<Workspace, 'insideOf'>) {
  const { edgeNameservers } = workspace.insideOf(createCloudflare)
  const status = createStatusRead<RegistrarStatus>(workspace, '/api/domains/dnhost/status')
  const dnhostAuthMode = ref<'api' | 'credentials'>('api')
  const dnhostApiTokenInput = ref('')
  const dnhostUserInput = ref('')
  const dnhostPassInput = ref('')
  const dnhostConnError = ref('')
  const newDnhostDomainInput = ref('')
  const newDomain = () => plainName(newDnhostDomainInput.value)

  const nameservers = computed(() =>
    chooseNameservers(status.status.value?.account?.default_nameservers, edgeNameservers.value),
  )

  /** What has been bought is not offered once more, also where the answer to the purchase was lost. */
  const forgetBought = (domain: string) => void (newDomain() === domain && (newDnhostDomainInput.value = ''))
  async function fetchDnhostStatus() {
    await status.read()
    for (const { domain } of status.status.value?.domains ?? []) forgetBought(domain)
  }

  const quickConnect = createAction(workspace, {
    address: '/api/domains/dnhost/quick-connect',
    succeeded: saysOk,
    failed: { otherwise: 'Hızlı bağlantı başarısız.', unanswered: 'Hızlı bağlantı hatası: ' },
    error: dnhostConnError,
    done: (reply) => `⚡ ${reply?.message || 'DNHOST Pendro portföyü ile bağlandı!'}`,
    read: fetchDnhostStatus,
  })

  function identity() {
    const username = dnhostUserInput.value.trim()
    if (dnhostAuthMode.value !== 'api')
      return { auth_mode: 'credentials', username, password: dnhostPassInput.value.trim() }
    const token = dnhostApiTokenInput.value.trim()
    return { auth_mode: 'api', api_token: token, session_token: token, username: username || 'dnhost-api-user' }
  }

  const connect = createAction(workspace, {
    address: '/api/domains/dnhost/connect',
    lacks() {
      if (dnhostAuthMode.value === 'api')
        return !dnhostApiTokenInput.value.trim() && 'Lütfen DNHOST API / Plesk Token veya Oturum Belirteci girin.'
      return !dnhostUserInput.value.trim() && 'Lütfen DNHOST kullanıcı adı veya e-posta girin.'
    },
    body: identity,
    succeeded: saysOk,
    failed: { otherwise: 'DNHOST bağlantısı başarısız.', unanswered: 'Bağlantı hatası: ' },
    error: dnhostConnError,
    apply() {
      dnhostPassInput.value = dnhostApiTokenInput.value = ''
    },
    done: (reply) => `✅ ${reply?.message || 'DNHOST hesabı başarıyla bağlandı!'}`,
    read: fetchDnhostStatus,
  })

  const disconnect = createDisconnect(workspace, {
    address: '/api/domains/dnhost/disconnect',
    done: '🔒 DNHOST bağlantısı sonlandırıldı.',
    read: fetchDnhostStatus,
  })

  const sync = createAction(workspace, {
    address: '/api/domains/dnhost/sync',
    succeeded: saysOk,
    failed: { otherwise: 'Senkronizasyon başarısız.', before: '⚠️ ', unanswered: '⚠️ Hata: ' },
    done: (reply) => `🔄 ${reply?.message || 'DNHOST senkronizasyonu tamamlandı.'}`,
    read: fetchDnhostStatus,
  })

  const delegate = createAction<string>(workspace, {
    method: 'PUT',
    address: '/api/domains/dnhost/nameservers',
    lacks: (domain) => !domain || !nameservers.value.length,
    body: (domain) => ({ domain, nameservers: nameservers.value.slice(0, 2) }),
    concerns: (domain) => domain,
    succeeded: saysOk,
    failed: { otherwise: 'NS güncellenemedi.', before: '⚠️ Hata: ' },
    done: (_, domain) => `⚡ ${domain} Cloudflare Edge NS kayıtlarına yönlendirildi!`,
    read: fetchDnhostStatus,
  })

  const isAtEdge = (domain: string) =>
    status.status.value?.domains?.some((one) => one.domain === domain && one.cloudflare_proxied)

  const register = createAction<string>(workspace, {
    address: '/api/domains/dnhost/register',
    lacks: (domain) => !domain,
    body: (domain) => ({ domain, project_id: 'dulmo', period_years: 2, auto_delegate_cloudflare: true }),
    succeeded: saysOk,
    reason: ['message', 'detail'],
    failed: { otherwise: 'Tescil yapılamadı.', before: '⚠️ Hata: ', unanswered: '⚠️ Bağlantı hatası: ' },
    apply: (_, domain) => forgetBought(domain),
    done: (_, domain) =>
      `✅ ${domain} alan adı DNHOST üzerinden tescillendi${isAtEdge(domain) ? ' ve Cloudflare DNS bağlandı' : ''}!`,
    read: fetchDnhostStatus,
    // Whether it leads to the edge provider, only its list knows.
    readsFirst: true,
  })

  return {
    dnhostData: status.status,
    knowledge: status.knowledge,
    isDnhostLoading: status.isReading,
    fetchDnhostStatus,
    nameservers,
    dnhostAuthMode,
    dnhostApiTokenInput,
    dnhostUserInput,
    dnhostPassInput,
    dnhostConnError,
    quickConnectDnhostAccount: quickConnect.run,
    isQuickConnectingDnhost: quickConnect.isBusy,
    connectDnhostAccount: connect.run,
    isConnectingDnhost: connect.isBusy,
    disconnectDnhostAccount: disconnect.run,
    syncDnhostDomains: sync.run,
    isSyncingDnhost: sync.isBusy,
    delegateDnhostDomainToCloudflare: delegate.run,
    delegatingDomains: delegate.busyWith,
    newDnhostDomainInput,
    registerDnhostDomain: () => register.run(newDomain()),
    isRegisteringDnhost: register.isBusy,
  }
}

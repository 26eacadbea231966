import { ref, shallowRef } from 'vue'
import { plainName } from '@/text/plainName'
import type { LiveDns, RegistrarDomain, RegistrarStatus } from '@/wire/connections/registrars'
import type { Workspace } from '@/workspace'
import { createAction, saysOk, type ServiceNeighbours } from '../actions/createAction'
import { createDisconnect } from '../actions/createDisconnect'
import { createStatusRead } from '../actions/createStatusRead'
import { createCloudflare } from '../cloudflare/createCloudflare'
import { chooseNameservers } from '../cloudflare/nameservers'

interface Delegation {
  domain: string
  /** Without them, the server chooses. */
  nameservers?: string[]
}

/** The registrar of the company's global domains. */
export function createSpaceship(workspace: ServiceNeighbours & Pick<Workspace, 'insideOf'>) {
  const { cloudflareConnData, edgeNameservers, fetchCloudflareConnStatus } = workspace.insideOf(createCloudflare)
  const status = createStatusRead<RegistrarStatus>(workspace, '/api/domains/spaceship/status')
  const spAuthMode = ref<'api_v1' | 'panel_rpa'>('api_v1')
  const spApiKeyInput = ref('')
  const spApiSecretInput = ref('')
  const spPanelUserInput = ref('')
  const spPanelPassInput = ref('')
  const spConnError = ref('')
  const spEditingNsDomain = ref('')
  const spCustomNs1Input = ref(edgeNameservers.value[0] ?? '')
  const spCustomNs2Input = ref(edgeNameservers.value[1] ?? '')
  const spLastDnsResult = shallowRef<LiveDns | null>(null)

  const connect = createAction<void, RegistrarStatus & { message?: string }>(workspace, {
    address: '/api/domains/spaceship/connect',
    body: () => ({
      auth_mode: spAuthMode.value,
      api_key: spApiKeyInput.value.trim(),
      api_secret: spApiSecretInput.value.trim(),
      panel_username: spPanelUserInput.value.trim(),
      panel_password: spPanelPassInput.value.trim(),
      auto_cloudflare_zone_sync: true,
    }),
    succeeded: saysOk,
    failed: { otherwise: 'Spaceship bağlantısı başarısız.', unanswered: 'Bağlantı hatası: ' },
    error: spConnError,
    readIfFailed: status.read,
    apply(reply) {
      status.apply(reply)
      spApiKeyInput.value = spApiSecretInput.value = spPanelPassInput.value = ''
    },
    done: (reply) => `✅ ${reply?.message || 'Spaceship hesabı SOPS/Age Kasasına bağlandı!'}`,
  })

  const disconnect = createDisconnect(workspace, {
    address: '/api/domains/spaceship/disconnect',
    done: '🔒 Spaceship kasa bilgileri temizlendi.',
    read: status.read,
  })

  const sync = createAction(workspace, {
    address: '/api/domains/spaceship/sync',
    succeeded: saysOk,
    failed: { otherwise: 'Senkronizasyon başarısız.', unanswered: 'Bağlantı hatası: ' },
    error: spConnError,
    done: (reply) => `🔄 ${reply?.message || 'Spaceship domainleri senkronize edildi.'}`,
    read: status.read,
  })

  const delegate = createAction<Delegation, LiveDns & { message?: string }>(workspace, {
    address: '/api/domains/spaceship/delegate-cloudflare',
    lacks: ({ domain }) => !domain,
    body: ({ domain, nameservers }) => ({
      domain,
      provider: 'custom',
      execution_mode: 'auto',
      auto_create_cloudflare_zone: true,
      nameservers,
    }),
    concerns: ({ domain }) => domain,
    succeeded: saysOk,
    // A refusal may tell as well where the domain leads now.
    heard: (reply) => (spLastDnsResult.value = reply),
    failed: { otherwise: 'Nameserver güncellenemedi.', unanswered: 'Bağlantı hatası: ' },
    error: spConnError,
    apply() {
      spEditingNsDomain.value = ''
    },
    done: (reply, { domain }) => `✅ ${reply?.message || `${domain} Cloudflare NS kayıtlarına yönlendirildi!`}`,
    async read() {
      await status.read()
      await fetchCloudflareConnStatus()
    },
  })

  function delegateDomainToCloudflare(domain: string, nameservers?: string[]) {
    if (domain) spLastDnsResult.value = null
    const isList = Array.isArray(nameservers) && nameservers.length > 1
    const named = isList ? nameservers.map((name) => String(name).trim()).filter(Boolean) : undefined
    return delegate.run({ domain, nameservers: named })
  }

  const verify = createAction<string, LiveDns & { message?: string }>(workspace, {
    method: 'GET',
    address: (domain) => `/api/domains/spaceship/verify-dns/${encodeURIComponent(domain)}`,
    lacks: (domain) => !domain,
    concerns: (domain) => domain,
    succeeded: saysOk,
    failed: { otherwise: 'Sunucu bir neden bildirmedi.', before: '⚠️ DNS kontrol hatası: ' },
    apply(reply, domain) {
      const { live_nameservers = [], delegated_to_cloudflare } = reply
      spLastDnsResult.value = { domain, live_nameservers, delegated_to_cloudflare }
    },
    done: (reply, domain) =>
      reply?.delegated_to_cloudflare
        ? `✅ ${domain} Cloudflare NS aktif!`
        : `🔍 Mevcut NS: ${reply?.live_nameservers?.join(', ') || 'Bekleniyor'}`,
  })

  function openCustomNsEditor({ domain }: RegistrarDomain) {
    if (spEditingNsDomain.value === domain) {
      spEditingNsDomain.value = ''
      return
    }
    spEditingNsDomain.value = domain
    const zone = cloudflareConnData.value?.zones?.find(({ name }) => plainName(name) === plainName(domain))
    const [first = '', second = ''] = chooseNameservers(zone?.name_servers, edgeNameservers.value)
    spCustomNs1Input.value = first
    spCustomNs2Input.value = second
  }

  return {
    spaceshipData: status.status,
    knowledge: status.knowledge,
    isSpaceshipLoading: status.isReading,
    fetchSpaceshipStatus: status.read,
    spAuthMode,
    spApiKeyInput,
    spApiSecretInput,
    spPanelUserInput,
    spPanelPassInput,
    spConnError,
    connectSpaceshipAccount: connect.run,
    isConnectingSpaceship: connect.isBusy,
    disconnectSpaceshipAccount: disconnect.run,
    syncSpaceshipDomains: sync.run,
    isSyncingSpaceship: sync.isBusy,
    delegateDomainToCloudflare,
    switchingNsDomain: delegate.busyWith,
    spEditingNsDomain,
    spCustomNs1Input,
    spCustomNs2Input,
    openCustomNsEditor,
    verifyDomainLiveDns: verify.run,
    verifyingDnsDomain: verify.busyWith,
    spLastDnsResult,
  }
}

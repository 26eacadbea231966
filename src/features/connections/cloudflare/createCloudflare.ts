import { computed, ref } from 'vue'
import { edge } from '@/config/connections'
import { copyTextWithFallback } from '@/platform/clipboard'
import { plainName } from '@/text/plainName'
import type { CloudflareStatus } from '@/wire/connections/cloudflare'
import { createAction, saysOk, type ServiceNeighbours } from '../actions/createAction'
import { createDisconnect } from '../actions/createDisconnect'
import { createStatusRead } from '../actions/createStatusRead'
import { chooseNameservers } from './nameservers'

const unanswered = 'Bağlantı hatası: '

/** The DNS and edge provider in front of the company's domains. */
export function createCloudflare(workspace: ServiceNeighbours) {
  const { toast } = workspace
  const status = createStatusRead<CloudflareStatus>(workspace, '/api/domains/cloudflare/status')
  const cloudflareConnData = status.status
  const cfApiTokenInput = ref('')
  const cfAccountIdInput = ref('')
  const cfEmailInput = ref('')
  const cfConnError = ref('')
  const cfNewZoneInput = ref('')
  const newZone = () => plainName(cfNewZoneInput.value)

  /** Where domains are led: what the account says, else the settings. Empty while neither knows. */
  const edgeNameservers = computed(() => chooseNameservers(cloudflareConnData.value?.default_nameservers))

  async function fetchCloudflareConnStatus() {
    await status.read()
    if (cloudflareConnData.value?.zones?.some(({ name }) => name === newZone())) cfNewZoneInput.value = ''
  }

  const connect = createAction<void, CloudflareStatus & { message?: string }>(workspace, {
    address: '/api/domains/cloudflare/connect',
    lacks: () => !cfApiTokenInput.value.trim() && 'Lütfen geçerli bir Cloudflare API Token girin.',
    body: () => ({
      api_token: cfApiTokenInput.value.trim(),
      account_id: cfAccountIdInput.value.trim(),
      email: cfEmailInput.value.trim(),
      label: 'Tovin Cloudflare Edge',
    }),
    succeeded: saysOk,
    failed: { otherwise: 'Cloudflare bağlantısı doğrulanamadı.', unanswered },
    error: cfConnError,
    readIfFailed: status.read,
    apply(reply) {
      status.apply(reply)
      cfApiTokenInput.value = ''
    },
    done: (reply) => `✅ ${reply?.message || 'Cloudflare hesabı doğrulandı ve kasaya şifrelendi!'}`,
  })

  const disconnect = createDisconnect(workspace, {
    address: '/api/domains/cloudflare/disconnect',
    done: '🔒 Cloudflare bağlantısı güvenli şekilde kapatıldı.',
    read: fetchCloudflareConnStatus,
  })

  const sync = createAction<void, { zones?: unknown[]; message?: string }>(workspace, {
    method: 'GET',
    address: '/api/domains/cloudflare/zones?refresh=true',
    succeeded: saysOk,
    reason: ['message', 'detail'],
    failed: { otherwise: 'Zone senkronizasyonu başarısız.', before: '⚠️ ', unanswered: '⚠️ Hata: ' },
    read: fetchCloudflareConnStatus,
    readsFirst: true,
    done: (reply) => `🔄 Cloudflare Zone listesi senkronize edildi (${reply?.zones?.length ?? 0} Zone).`,
  })

  const create = createAction<string>(workspace, {
    address: '/api/domains/cloudflare/zones/create',
    lacks: (domain) => !domain,
    body: (domain) => ({ domain }),
    succeeded: saysOk,
    failed: { otherwise: 'Zone oluşturulamadı.', unanswered },
    error: cfConnError,
    done: (reply, domain) => `✅ ${reply?.message || `${domain} Zone oluşturuldu.`}`,
    read: fetchCloudflareConnStatus,
  })

  const applyStandardDns = createAction<string>(workspace, {
    address: (zone) => `/api/domains/cloudflare/zones/${encodeURIComponent(zone)}/apply-standard-dns`,
    lacks: (zone) => !zone || !edge.originAddress,
    body: () => ({ origin_ip: edge.originAddress, include_email_security: true, enable_strict_ssl: true }),
    concerns: (zone) => zone,
    succeeded: saysOk,
    failed: { otherwise: 'DNS kayıtları uygulanamadı.', before: '⚠️ ', unanswered: '⚠️ Hata: ' },
    done: '🛡️ Standart DNS, DMARC (p=reject) ve Full Strict SSL uygulandı!',
  })

  async function copyCfNameservers(list?: string | string[]) {
    const text = Array.isArray(list) ? list.join('\n') : (list ?? '')
    const isCopied = await copyTextWithFallback(text)
    toast.showGuideToast(isCopied ? `📋 Nameserver kopyalandı:\n${text}` : `📋 ${text}`)
  }

  return {
    cloudflareConnData,
    knowledge: status.knowledge,
    isCloudflareLoading: computed(() => status.isReading.value || sync.isBusy.value),
    fetchCloudflareConnStatus,
    edgeNameservers,
    cfApiTokenInput,
    cfAccountIdInput,
    cfEmailInput,
    cfConnError,
    connectCloudflareAccount: connect.run,
    isConnectingCloudflare: connect.isBusy,
    disconnectCloudflareAccount: disconnect.run,
    syncCloudflareZones: sync.run,
    cfNewZoneInput,
    createCloudflareZone: () => create.run(newZone()),
    isCreatingCfZone: create.isBusy,
    applyStandardDnsToZone: applyStandardDns.run,
    applyingCfDnsZoneId: applyStandardDns.busyWith,
    copyCfNameservers,
  }
}

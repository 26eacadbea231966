import { computed, ref } from 'vue'
import { copyTextWithFallback } from '@/platform/clipboard'
import type { AbacusLoginStart, AbacusReply } from '@/wire/connections/agentLogins'
import type { Workspace } from '@/workspace'
import { createAction, type OrderReply, type ServiceNeighbours } from '../actions/createAction'
import { createDisconnect } from '../actions/createDisconnect'
import { createStatusRead } from '../actions/createStatusRead'
import { normaliseAbacus, unknownAbacus } from './abacusStatus'

const root = '/api/accounts/abacus'
const POLL_LIMIT_MS = 10_000

interface ConnectionReply extends OrderReply {
  connected?: boolean
  status?: string
}

const isConnected = (body: ConnectionReply | null) => body?.connected === true || body?.status === 'ok'

/** The parallel agent on the server's command line: its owner signs it in on the provider's page, or with a key. */
export function createAbacus(workspace: ServiceNeighbours & Pick<Workspace, 'connections'>) {
  const { connections, server, toast } = workspace
  const { showAbacusLoginModal } = connections
  const { status, knowledge, isReading, read: fetchAbacusStatus } = createStatusRead<AbacusReply>(workspace, root)
  const abacusStatus = computed(() => (status.value ? normaliseAbacus(status.value) : unknownAbacus))

  const abacusTab = ref<'browser' | 'apikey'>('browser')
  const abacusLoginUrl = ref('')
  const abacusUserCode = ref('')
  const abacusEmailInput = ref('')
  const abacusApiKeyInput = ref('')
  const abacusError = ref('')
  /** A login waits to be approved: while its window is open, it is asked for again and again. */
  const isPollingAbacus = ref(false)
  const stopAbacusPolling = () => void (isPollingAbacus.value = false)

  const starting = createAction<string, AbacusLoginStart & OrderReply>(workspace, {
    address: `${root}/login/start`,
    body: (email) => ({ email }),
    reason: ['detail'],
    failed: { otherwise: 'Giriş bağlantısı oluşturulamadı.', unanswered: 'Bağlantı hatası: ' },
    error: abacusError,
    isOnShow: () => showAbacusLoginModal.value,
    apply({ verification_url, login_url, user_code, auth_info }) {
      abacusLoginUrl.value = verification_url || login_url || ''
      abacusUserCode.value = user_code || auth_info?.user_code || ''
      abacusEmailInput.value ||= auth_info?.email ?? ''
      isPollingAbacus.value = true
    },
  })

  async function generateAbacusLoginLink(email = abacusEmailInput.value) {
    if (starting.isBusy.value) return
    stopAbacusPolling()
    await starting.run(email.trim())
  }

  function openAbacusLoginModal() {
    showAbacusLoginModal.value = true
    abacusError.value = ''
    abacusTab.value = 'browser'
    stopAbacusPolling()
    if (abacusStatus.value.logged_in) abacusLoginUrl.value = abacusUserCode.value = ''
    else void generateAbacusLoginLink()
  }

  /** Signed in: whoever notices it first closes the window. */
  function finishLogin(text: string) {
    if (!showAbacusLoginModal.value) return
    stopAbacusPolling()
    showAbacusLoginModal.value = false
    toast.showGuideToast(text)
  }

  async function isApproved(): Promise<boolean> {
    const signal = AbortSignal.timeout(POLL_LIMIT_MS)
    const json = { user_code: abacusUserCode.value }
    const { ok, body } = await server.post<ConnectionReply>(`${root}/login/poll`, json, { signal })
    return ok && isConnected(body)
  }

  async function pollAbacusLogin() {
    const code = abacusUserCode.value
    if (!isPollingAbacus.value || !(await isApproved())) return
    if (!isPollingAbacus.value || code !== abacusUserCode.value) return
    await fetchAbacusStatus()
    finishLogin('✅ Abacus AI oturumu başarıyla doğrulandı ve bağlandı!')
  }

  const isCheckingAbacus = ref(false)
  async function checkAbacusStatusAgain() {
    if (isCheckingAbacus.value) return
    isCheckingAbacus.value = true
    const isDone = Boolean(abacusUserCode.value) && (await isApproved())
    await fetchAbacusStatus()
    isCheckingAbacus.value = false
    if (isDone || abacusStatus.value.logged_in)
      finishLogin('✅ Abacus AI CLI aboneliği başarıyla doğrulandı ve bağlandı!')
    else toast.showGuideToast('ℹ️ Henüz giriş onayı tamamlanmadı. Lütfen tarayıcıda onay verin veya kodu kontrol edin.')
  }

  const savingKey = createAction<void, ConnectionReply>(workspace, {
    address: `${root}/apikey`,
    lacks: () => !abacusApiKeyInput.value.trim(),
    body: () => ({ api_key: abacusApiKeyInput.value.trim() }),
    succeeded: ({ ok, body }) => ok && isConnected(body),
    failed: { otherwise: 'API anahtarı doğrulanamadı.', unanswered: 'Bağlantı hatası: ' },
    error: abacusError,
    isOnShow: () => showAbacusLoginModal.value,
    apply: () => (abacusApiKeyInput.value = ''),
    read: fetchAbacusStatus,
    readsFirst: true,
    done: '✅ Abacus API Anahtarı başarıyla kaydedildi ve bağlandı!',
  })
  async function submitAbacusApiKey() {
    if (!(await savingKey.run())) return
    stopAbacusPolling()
    showAbacusLoginModal.value = false
  }

  const signingOut = createDisconnect(workspace, {
    address: `${root}/logout`,
    done: 'ℹ️ Abacus AI oturumu kapatıldı.',
    apply: stopAbacusPolling,
    read: fetchAbacusStatus,
    readsFirst: true,
  })

  /** Where the clipboard refuses, the notice shows the value itself. */
  async function copy(value: string, done: string) {
    if (value) toast.showGuideToast((await copyTextWithFallback(value)) ? done : `📋 Kopyalanamadı: ${value}`)
  }

  return {
    abacusStatus,
    knowledge,
    isAbacusLoading: isReading,
    fetchAbacusStatus,
    openAbacusLoginModal,
    abacusTab,
    abacusLoginUrl,
    abacusUserCode,
    abacusEmailInput,
    abacusApiKeyInput,
    abacusError,
    generateAbacusLoginLink,
    isLoadingAbacusLink: starting.isBusy,
    isPollingAbacus,
    stopAbacusPolling,
    pollAbacusLogin,
    isCheckingAbacus,
    checkAbacusStatusAgain,
    submitAbacusApiKey,
    isSavingAbacusApiKey: savingKey.isBusy,
    disconnectAbacus: signingOut.run,
    isDisconnectingAbacus: signingOut.isBusy,
    copyAbacusCode: () => copy(abacusUserCode.value, `📋 Kod kopyalandı: ${abacusUserCode.value}`),
    copyAbacusLoginUrl: () =>
      copy(abacusLoginUrl.value, '📋 Doğrulama linki panoya kopyalandı! Chrome / Tarayıcınızda açabilirsiniz.'),
  }
}

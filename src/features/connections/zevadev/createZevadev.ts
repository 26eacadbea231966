import { computed, ref, shallowRef } from 'vue'
import { checkedPayment } from '@/config/connections'
import type { PaymentCheckResult, ZevadevStatus } from '@/wire/connections/zevadev'
import { createAction, saysSuccess, type ServiceNeighbours } from '../actions/createAction'
import { createDisconnect } from '../actions/createDisconnect'
import { createStatusRead } from '../actions/createStatusRead'

const unanswered: PaymentCheckResult = {
  processed: false,
  connected: false,
  message: 'Sorgulama hatası: Sunucuya ulaşılamadı.',
}

/** The ERP through which invoices are issued, and the one payment that is checked against them. */
export function createZevadev(workspace: ServiceNeighbours) {
  const status = createStatusRead<ZevadevStatus>(workspace, '/api/erp/zevadev/status', {
    complaint: 'Zevadev status fetch error:',
  })
  const zevadevApiKeyInput = ref('')
  const zevadevConnError = ref('')
  const zevadevPaymentCheckResult = shallowRef<PaymentCheckResult | null>(null)

  const check = createAction<void, PaymentCheckResult>(workspace, {
    address: '/api/erp/zevadev/check-payment',
    body: {
      amount: checkedPayment.amount,
      ref_number: checkedPayment.reference,
      customer: checkedPayment.customer,
    },
    heard: (reply) => (zevadevPaymentCheckResult.value = reply ?? unanswered),
  })
  function checkZevadevPlenarouPayment() {
    if (!check.isBusy.value) zevadevPaymentCheckResult.value = null
    return check.run()
  }

  async function fetchZevadevStatus() {
    await status.read()
    if (status.status.value?.account?.connected && !zevadevPaymentCheckResult.value) void checkZevadevPlenarouPayment()
  }

  const quickConnect = createAction(workspace, {
    address: '/api/erp/zevadev/quick-connect',
    succeeded: saysSuccess,
    failed: {
      otherwise: 'Hızlı bağlantı başarısız. Lütfen API anahtarınızı girin.',
      unanswered: 'Hızlı bağlantı hatası: ',
    },
    error: zevadevConnError,
    read: fetchZevadevStatus,
    readsFirst: true,
    done: (reply) => `⚡ ${reply?.message || 'Zevadev Cloud ERP bağlantısı tek tıkla aktif edildi!'}`,
  })

  const connect = createAction(workspace, {
    address: '/api/erp/zevadev/connect',
    lacks: () => !zevadevApiKeyInput.value.trim() && 'Lütfen Zevadev API Key (zv_live_...) girin.',
    body: () => ({ api_key: zevadevApiKeyInput.value.trim() }),
    succeeded: saysSuccess,
    failed: { otherwise: 'Zevadev bağlantısı başarısız.', unanswered: 'Bağlantı hatası: ' },
    error: zevadevConnError,
    apply() {
      zevadevApiKeyInput.value = ''
    },
    read: fetchZevadevStatus,
    readsFirst: true,
    done: '🏛️ Zevadev Cloud ERP & myDATA bağlantısı başarıyla kuruldu!',
  })

  const disconnect = createDisconnect(workspace, {
    address: '/api/erp/zevadev/disconnect',
    asks: {
      title: 'Zevadev Cloud ERP bağlantısını kesmek istediğinize emin misiniz?',
      confirm: 'Bağlantıyı Kes',
      isDangerous: true,
    },
    failed: { otherwise: 'Zevadev bağlantısı kesilemedi.', unanswered: 'Hata: ' },
    read: fetchZevadevStatus,
    readsFirst: true,
    done: '🔒 Zevadev bağlantısı güvenle kapatıldı.',
  })

  return {
    zevadevData: status.status,
    knowledge: status.knowledge,
    isZevadevLoading: status.isReading,
    fetchZevadevStatus,
    zevadevApiKeyInput,
    zevadevConnError,
    quickConnectZevadevAccount: quickConnect.run,
    connectZevadevAccount: connect.run,
    isZevadevConnecting: computed(() => connect.isBusy.value || quickConnect.isBusy.value),
    disconnectZevadevAccount: disconnect.run,
    zevadevPaymentCheckResult,
    isCheckingZevadevPayment: check.isBusy,
    checkZevadevPlenarouPayment,
  }
}

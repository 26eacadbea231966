import { ref, watch } from 'vue'
import { deepSeekKeyPrefix } from '@/config/connections'
import type { DeepSeekCliStatus } from '@/wire/connections/agentLogins'
import type { Workspace } from '@/workspace'
import { createAction, type OrderReply, type ServiceNeighbours } from '../actions/createAction'
import { createStatusRead } from '../actions/createStatusRead'

const root = '/api/accounts/deepseek'

interface KeyReply extends OrderReply {
  status?: string
  config?: DeepSeekCliStatus
}

/** The spare agent on the server's command line, which works with a key. */
export function createDeepSeek(workspace: ServiceNeighbours & Pick<Workspace, 'connections'>) {
  const { showDeepSeekKeyModal } = workspace.connections
  const deepseekStatus = ref<DeepSeekCliStatus>({
    configured: false,
    is_installed: true,
    is_connected: false,
    version: '0.2.2-rc.1',
    cli_path: '/usr/local/bin/dsh',
    has_api_key: false,
    api_key_masked: 'Ayarlanmadı',
  })
  const deepseekKeyInput = ref('')
  const deepseekKeyError = ref('')
  const {
    status,
    knowledge,
    read: fetchDeepSeekStatus,
  } = createStatusRead<{ config?: DeepSeekCliStatus }>(workspace, root)

  /** Of the three ways to say that there is a key, the first that is used decides. */
  function applyStatus({ config }: { config?: DeepSeekCliStatus }) {
    if (!config) return
    const configured = Boolean(config.configured ?? config.is_connected ?? config.has_api_key)
    deepseekStatus.value = { ...deepseekStatus.value, ...config, configured }
  }
  watch(status, (answer) => answer && applyStatus(answer), { flush: 'sync' })

  const saving = createAction<void, KeyReply>(workspace, {
    address: `${root}/key`,
    lacks: () =>
      !deepseekKeyInput.value.trim() && `Lütfen geçerli bir DeepSeek API anahtarı (${deepSeekKeyPrefix}...) girin.`,
    body: () => ({ api_key: deepseekKeyInput.value.trim() }),
    succeeded: ({ ok, body }) => ok && ['ok', 'success'].includes(body?.status ?? ''),
    done: '✅ DeepSeek API anahtarı başarıyla kaydedildi ve bağlandı!',
    failed: { otherwise: 'API anahtarı kaydedilemedi.', unanswered: 'Bağlantı hatası: ' },
    error: deepseekKeyError,
    isOnShow: () => showDeepSeekKeyModal.value,
    apply({ config }) {
      if (config) deepseekStatus.value = config
      finishKeyEntry()
    },
    read: fetchDeepSeekStatus,
  })

  /** What was typed is still there after a step back; it goes once it is used or called off. */
  function openDeepSeekKeyModal() {
    deepseekKeyError.value = ''
    showDeepSeekKeyModal.value = true
  }

  function finishKeyEntry() {
    deepseekKeyInput.value = ''
    showDeepSeekKeyModal.value = false
  }

  return {
    deepseekStatus,
    knowledge,
    fetchDeepSeekStatus,
    deepseekKeyInput,
    deepseekKeyError,
    openDeepSeekKeyModal,
    finishKeyEntry,
    saveDeepSeekKey: saving.run,
    isSavingDeepSeekKey: saving.isBusy,
  }
}

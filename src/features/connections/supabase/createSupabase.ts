import { ref } from 'vue'
import type { SupabaseStatus } from '@/wire/connections/supabase'
import { createAction, saysOk, type ServiceNeighbours } from '../actions/createAction'
import { createStatusRead } from '../actions/createStatusRead'

const root = '/api/connections/supabase'

/** The company's database account, which is asked something every three days so that its projects stay awake. */
export function createSupabase(workspace: ServiceNeighbours) {
  const { status, knowledge, isReading, read } = createStatusRead<SupabaseStatus>(workspace, `${root}/status`)
  const supabaseTokenInput = ref('')
  const supabaseConnError = ref('')
  const token = () => supabaseTokenInput.value.trim()

  const connect = createAction(workspace, {
    address: `${root}/connect`,
    body: () => ({ token: token() }),
    lacks: () => !token() && 'Lütfen geçerli bir Supabase erişim token’ı girin.',
    succeeded: saysOk,
    done: (body) => `✅ ${body?.message || 'Supabase hesabı başarıyla bağlandı!'}`,
    failed: 'Supabase bağlantısı kurulamadı.',
    error: supabaseConnError,
    apply: () => (supabaseTokenInput.value = ''),
    read,
    readsFirst: true,
  })
  const disconnect = createAction(workspace, {
    address: `${root}/disconnect`,
    done: '🔒 Supabase bağlantısı kaldırıldı.',
    failed: { otherwise: 'Supabase bağlantısı kaldırılamadı.', before: '⚠️ Hata: ' },
    read,
  })
  const keepAlive = createAction(workspace, {
    address: `${root}/keepalive`,
    succeeded: saysOk,
    done: (body) => `⚡ ${body?.message || 'Supabase projeleri yoklandı.'}`,
    failed: { otherwise: 'Supabase projeleri yoklanamadı.', before: '⚠️ Hata: ' },
    read,
  })
  const restore = createAction<string>(workspace, {
    address: `${root}/restore`,
    body: (project_id) => ({ project_id }),
    succeeded: saysOk,
    done: (body) => `🔄 ${body?.message || 'Supabase projesi yeniden açılıyor.'}`,
    failed: { otherwise: 'Supabase projesi açılamadı.', before: '⚠️ Hata: ' },
    read,
  })

  return {
    supabaseData: status,
    knowledge,
    isSupabaseLoading: isReading,
    fetchSupabaseStatus: read,
    supabaseTokenInput,
    supabaseConnError,
    connectSupabaseAccount: connect.run,
    isSupabaseConnecting: connect.isBusy,
    disconnectSupabaseAccount: disconnect.run,
    runSupabaseKeepalive: keepAlive.run,
    isRunningSupabaseKeepalive: keepAlive.isBusy,
    restoreSupabaseProject: restore.run,
    isRestoringSupabase: restore.isBusy,
  }
}

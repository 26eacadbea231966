import { computed, ref } from 'vue'
import { social } from '@/config/connections'
import type { InstagramPost, InstagramStatus } from '@/wire/connections/meta'
import { createAction, saysOk, type ServiceNeighbours } from '../actions/createAction'
import { createDisconnect } from '../actions/createDisconnect'
import { createStatusRead } from '../actions/createStatusRead'

/** The company's page, inbox, picture channel and advertising account at the social network. */
export function createMeta(workspace: ServiceNeighbours) {
  const status = createStatusRead<InstagramStatus>(workspace, '/api/instagram/status', {
    complaint: 'fetchInstagramStatus failed:',
  })
  const posts = createStatusRead<{ posts?: InstagramPost[] }>(workspace, '/api/instagram/media?limit=12', {
    complaint: 'fetchInstagramRecentPosts failed:',
  })
  const igTokenInput = ref('')
  const igAccountIdInput = ref('')
  const igConnError = ref('')

  async function fetchInstagramStatus() {
    await status.read()
    const { status: instagramData } = status
    if (!instagramData.value?.connected) return
    if (!instagramData.value.connected_page?.name)
      instagramData.value = { ...instagramData.value, connected_page: social.page }
    void posts.read()
  }

  const connect = createAction(workspace, {
    address: '/api/instagram/connect',
    body: () => ({
      access_token: igTokenInput.value.trim(),
      instagram_account_id: igAccountIdInput.value.trim() || null,
    }),
    succeeded: saysOk,
    failed: { otherwise: 'Instagram bağlantısı başarısız.', unanswered: 'Bağlantı hatası: ' },
    error: igConnError,
    read: fetchInstagramStatus,
    readsFirst: true,
    apply() {
      igTokenInput.value = igAccountIdInput.value = ''
    },
    done: (reply) => `📸 ${reply?.message || 'Instagram hesabı başarıyla bağlandı!'}`,
  })

  const disconnect = createDisconnect(workspace, {
    address: '/api/instagram/disconnect',
    apply() {
      status.status.value = null
      posts.status.value = null
    },
    read: fetchInstagramStatus,
    done: '🔒 Instagram bağlantısı kaldırıldı.',
  })

  return {
    instagramData: status.status,
    knowledge: status.knowledge,
    isInstagramLoading: status.isReading,
    fetchInstagramStatus,
    igRecentPosts: computed(() => posts.status.value?.posts ?? []),
    isLoadingIgPosts: posts.isReading,
    fetchInstagramRecentPosts: posts.read,
    igTokenInput,
    igAccountIdInput,
    igConnError,
    connectInstagramAccount: connect.run,
    isConnectingInstagram: connect.isBusy,
    disconnectInstagramAccount: disconnect.run,
  }
}

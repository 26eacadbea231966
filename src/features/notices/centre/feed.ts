import { computed, ref } from 'vue'
import { randomBase36 } from '@/platform/ids'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { NotificationFeedItem, Notices } from '../contract'

const KEY = 'tovin_notifications_feed'
const KEPT = 150

/** Keeps what the agents asked and decided until the owner has removed it, also over reloads. */
export function createFeed(workspace: Pick<Workspace, 'notices'>) {
  const showNotificationsModal = ref(false)
  const notificationsFilterTab: Notices['notificationsFilterTab'] = ref('all')
  const notificationsFeedItems = ref<NotificationFeedItem[]>([])
  const unreadNotificationsCount = computed(() => notificationsFeedItems.value.filter(({ isRead }) => !isRead).length)
  const filteredNotificationsList = computed(() => {
    const tab = notificationsFilterTab.value
    return notificationsFeedItems.value.filter(({ type }) => tab === 'all' || type === tab)
  })

  /** Older pages kept answers here as well. */
  function loadNotificationsFeed() {
    const stored = localStore.readJson<(Partial<NotificationFeedItem> | null)[]>(KEY)
    if (!Array.isArray(stored)) return
    const isKept = (item: unknown): item is NotificationFeedItem =>
      item !== null && typeof item === 'object' && (item as NotificationFeedItem).type !== 'response'
    change(stored.filter(isKept))
  }

  function change(items: NotificationFeedItem[]) {
    notificationsFeedItems.value = items
    localStore.writeJson(KEY, items.slice(0, KEPT))
  }

  function addNotificationToFeed(item: Omit<NotificationFeedItem, 'id' | 'timestamp' | 'isRead'>) {
    const timestamp = Date.now()
    const id = `notif_${timestamp}_${randomBase36(5)}`
    change([{ id, ...item, timestamp, isRead: false }, ...notificationsFeedItems.value])
  }

  function markRead(isMeant: (item: NotificationFeedItem) => boolean) {
    change(notificationsFeedItems.value.map((item) => (isMeant(item) ? { ...item, isRead: true } : item)))
  }

  function onNotificationFeedItemClick({ id, isRead, targetPayload }: NotificationFeedItem) {
    if (!isRead) markRead((item) => item.id === id)
    showNotificationsModal.value = false
    if (targetPayload) void workspace.notices.focusNotificationTarget(targetPayload)
  }

  return {
    loadNotificationsFeed,
    addNotificationToFeed,
    cells: {
      showNotificationsModal,
      notificationsFilterTab,
      notificationsFeedItems,
      filteredNotificationsList,
      unreadNotificationsCount,
      markAllNotificationsRead: () => markRead(() => true),
      clearAllNotificationsFeed: () => change([]),
      removeNotificationItem: (id: string) => change(notificationsFeedItems.value.filter((item) => item.id !== id)),
      onNotificationFeedItemClick,
    },
  }
}

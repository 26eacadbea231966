import { computed, ref } from 'vue'
import { randomBase36 } from '@/platform/ids'
import { placeOf } from '@/platform/places'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { NotificationFeedItem, Notices } from '../contract'
import { decodeNotificationPayload } from '../following/target'

const KEY = 'tovin_notifications_feed'
const KEPT = 150

type NewItem = Omit<NotificationFeedItem, 'id' | 'timestamp' | 'isRead'>

const conversationOf = ({ targetPayload }: NewItem) => decodeNotificationPayload(targetPayload)?.conversationId

/** Tabs may know a conversation by different titles. */
const isSame = (one: NewItem, other: NewItem) =>
  one.type === other.type && one.body === other.body && conversationOf(one) === conversationOf(other)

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

  function loadNotificationsFeed() {
    const stored = readStored()
    if (stored) change(stored)
    // What was removed in another tab would come back with the next notice.
    addEventListener('storage', ({ key }) => {
      if (key === placeOf(KEY)) notificationsFeedItems.value = readStored() ?? []
    })
  }

  /** Older pages kept answers here as well. */
  function readStored() {
    const stored = localStore.readJson<(Partial<NotificationFeedItem> | null)[]>(KEY)
    const isKept = (item: unknown): item is NotificationFeedItem =>
      item !== null && typeof item === 'object' && (item as NotificationFeedItem).type !== 'response'
    return Array.isArray(stored) ? stored.filter(isKept) : null
  }

  function change(items: NotificationFeedItem[]) {
    notificationsFeedItems.value = items
    localStore.writeJson(KEY, items.slice(0, KEPT))
  }

  /**
   * Every tab enters what it hears: left to one of them, a notice would be lost that another enters at the same moment.
   * Where it stands already, and nobody has read it, it says nothing new.
   */
  function addNotificationToFeed(item: NewItem) {
    if (notificationsFeedItems.value.some((one) => !one.isRead && isSame(one, item))) return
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

import type { ScreenId } from '@/features/screens/mainScreens'
import type { Load } from '@/ui/onDemand'

interface ScreenContent {
  /** Fetched when the screen is first visited, and kept from then on. */
  load: Load
  /** It is needed before it is visited: for a count in the top navigation, or by somebody who waits for it. */
  worksUnseen?: (projectId?: string) => boolean
}

/** What stands on the main screens. The chat is there from the start. */
export const screenContents: Record<Exclude<ScreenId, 'chat'>, ScreenContent> = {
  cockpit: {
    load: () => import('@/features/cockpit/CockpitScreen.vue'),
    // The company's own script waits for its place there.
    worksUnseen: (projectId) => projectId === 'pendro',
  },

  crm: { load: () => import('@/features/crm/OutsideCrmScreen.vue'), worksUnseen: () => true },

  tasks: { load: () => import('@/features/crm/OutsideTasksScreen.vue'), worksUnseen: () => true },

  floorplan: { load: () => import('@/features/floor/inside/FloorMapScreen.vue') },

  radar: { load: () => import('@/features/radar/inside/deck/RadarScreen.vue') },

  subscriptions: { load: () => import('@/features/connections/subscriptions/SubscriptionsScreen.vue') },

  settings: { load: () => import('../settings/SettingsScreen.vue') },
}

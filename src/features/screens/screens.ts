import { computed, nextTick, ref } from 'vue'
import { ownOrigin } from '@/platform/addresses'
import { shell } from '@/platform/shell'
import { localStore, writePlace } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Screens } from './contract'
import { mainScreens, screenFor, type ScreenId } from './mainScreens'
import { createTopNavigation } from './topNavigation'

const LAST_SCREEN = 'tovin_last_active_screen'
const MAP_CENTERED_AFTER_MS = [0, 120, 400]
const chatIndex = mainScreens.findIndex(({ id }) => id === 'chat')

type Neighbours = Pick<Workspace, 'cockpit' | 'composer' | 'connections' | 'conversations' | 'users'>

export function createTovinScreensModule(workspace: Neighbours): Screens {
  const activeMainScreen = ref<ScreenId>(screenFor(localStore.read(LAST_SCREEN)))
  const activeScreenIndex = computed(() => {
    const index = mainScreens.findIndex(({ id }) => id === activeMainScreen.value)
    return index < 0 ? chatIndex : index
  })
  const showProfileMenu = ref(false)
  const { navigation, showActiveButton } = createTopNavigation(() => activeScreenIndex.value, switchMainScreen)

  const arrivals: Partial<Record<ScreenId, () => void>> = {
    chat: () => {
      if (!hasTouch()) void nextTick(() => workspace.composer.focusChatInput())
    },
    floorplan: () => {
      void nextTick(() =>
        MAP_CENTERED_AFTER_MS.forEach((wait) => setTimeout(tellFloorMap, wait, { type: 'CENTER_ROOT' })),
      )
    },
    cockpit: () => void workspace.cockpit.fetchCockpitTelemetry(),
    subscriptions: () => {
      const { fetchGoogleAccounts, fetchAbacusStatus, fetchDeepSeekStatus } = workspace.connections
      void fetchGoogleAccounts()
      void fetchAbacusStatus()
      void fetchDeepSeekStatus()
    },
    settings: () => {
      void workspace.users.fetchUsersList()
      void workspace.users.fetchDevices()
    },
  }

  function switchMainScreen(id: string) {
    const screen = screenFor(id)
    activeMainScreen.value = screen
    showActiveButton()
    writePlace(LAST_SCREEN, screen)
    arrivals[screen]?.()
  }

  function toggleProfileMenu() {
    if (!showProfileMenu.value) workspace.conversations.isMobileSidebarOpen.value = false
    showProfileMenu.value = !showProfileMenu.value
  }

  return {
    ...navigation,
    mainScreens,
    activeMainScreen,
    activeScreenIndex,
    isChatInSight: () =>
      activeMainScreen.value === 'chat' && !workspace.users.isAppSessionLocked.value && !document.hidden,
    switchMainScreen,
    tellFloorMap,
    showProfileMenu,
    toggleProfileMenu,
  }
}

/** With a finger, a focused composer would bring up the keyboard. */
const hasTouch = () => 'ontouchstart' in globalThis || navigator.maxTouchPoints > 0 || shell.isPresent()

function tellFloorMap(message: object) {
  const map = document.querySelector<HTMLIFrameElement>('#screen-floorplan iframe')
  // A reactive record cannot be posted as it is.
  map?.contentWindow?.postMessage(JSON.parse(JSON.stringify(message)), ownOrigin())
}

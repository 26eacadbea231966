import './main.css'
import { createApp, watch } from 'vue'
import { fetchAhead } from '@/platform/later'
import { pageRelease } from '@/platform/release'
import { returnToOwnPlace } from '@/platform/storage'
import { addLayerKey } from '@/ui/layers/layer'
import { newerPagesKey } from '@/ui/newerPages'
import { provideWorkspace } from '@/workspace'
import App from './App.vue'
import { createWorkspace } from './createWorkspace'
import { registerOutsideComponents } from './outsideComponents'
import { installErrorHook } from './start/errorHook'
import { cleanUpAfterMount } from './start/mountCleanup'
import { startPage } from './start/startPage'

/** The conversation comes first. */
const FETCH_AHEAD_AFTER_MS = 3000

returnToOwnPlace()
const workspace = createWorkspace()
const { updates } = workspace
const app = createApp(App)
installErrorHook(app)
provideWorkspace(app, workspace)
app.provide(addLayerKey, workspace.overlays.addLayer)
app.provide(newerPagesKey, {
  // Another build of the same version has other files, too.
  version: () => {
    const { html_mtime, version_name } = updates.updateInfo.value ?? {}
    return html_mtime && html_mtime !== pageRelease().builtAt ? version_name : undefined
  },
  ask: () => void updates.checkForUpdates(),
  open: updates.openUpdateModalManual,
})
registerOutsideComponents(app)
window.switchMainScreen = workspace.screens.switchMainScreen
window.showGuideToast = workspace.toast.showGuideToast
window.__selectDeviceForMapById = workspace.users.selectDeviceForMapById
window.loadConversation = workspace.conversations.loadConversation
workspace.viewport.startViewport()
app.mount('#app')
cleanUpAfterMount()
startPage(workspace)
// A device that had to wait for its approval needs most of it only from then on.
watch(workspace.access.deviceStatus, () => setTimeout(fetchAhead, FETCH_AHEAD_AFTER_MS), { immediate: true })

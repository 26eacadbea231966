import { tabStore } from '@/platform/storage'

/** The application stands: ends the boot guardian's watch and takes away what a failed start has left behind. */
export function cleanUpAfterMount() {
  forgetFailedStarts()
  removeEmergencyOverlay()
}

/** The same on the tick after the mount. The overlay stays when nothing has come onto the screen. */
export function cleanUpAfterRender() {
  forgetFailedStarts()
  if (window.isAppActuallyRendered?.()) removeEmergencyOverlay()
}

function forgetFailedStarts() {
  window.__TOVIN_MOUNTED__ = true
  window.__TOVIN_RENDER_CONFIRMED__ = true
  tabStore.remove('tovin_reload_timestamps', 'tovin_ota_circuit_breaker', 'tovin_ota_circuit_breaker_until')
  document.getElementById('app')?.removeAttribute('v-cloak')
}

function removeEmergencyOverlay() {
  document.getElementById('tovin-emergency-overlay')?.remove()
}

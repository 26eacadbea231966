import { publicOrigin } from '../../config/publicOrigin'

/* The script of the offline page. It stands inline there, because nothing can be loaded when it is needed. */

const SHOW_EFFORT_MS = 400
const GIVE_UP_MS = 3500
const LOOK_EVERY_MS = 5000

const button = document.getElementById('retryBtn') as HTMLButtonElement
let isChecking = false

function triggerRetry() {
  if (isChecking) return
  setChecking(true)
  setTimeout(() => {
    goOnline()
    setTimeout(setChecking, GIVE_UP_MS, false)
  }, SHOW_EFFORT_MS)
}

function setChecking(isNow: boolean) {
  isChecking = isNow
  button.disabled = isNow
}

function goOnline() {
  try {
    if (window.TovinUpdater?.reloadLiveWeb) return window.TovinUpdater.reloadLiveWeb()
  } catch (error) {
    console.warn('[Offline]', error)
  }
  location.href = `${publicOrigin || location.origin}/?_t=${Date.now()}`
}

button.addEventListener('click', triggerRetry)
window.addEventListener('online', triggerRetry)
setInterval(() => {
  if (navigator.onLine) triggerRetry()
}, LOOK_EVERY_MS)

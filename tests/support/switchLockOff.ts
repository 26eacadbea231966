/** Makes a browser that of an owner who has switched the lock off: `context.addInitScript(switchLockOff)`. */
export function switchLockOff() {
  try {
    if (localStorage.getItem('tovin_app_lock_enforced_v2')) return
    localStorage.setItem('tovin_app_lock_enforced_v2', '1')
    localStorage.setItem('tovin_app_lock_required', '0')
  } catch {
    // A frame without storage of its own.
  }
}

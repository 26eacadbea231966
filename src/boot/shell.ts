type ShellMethod = 'reloadLiveWeb' | 'downloadAndInstall' | 'openExternalUrl'

/** Hands a task to an Android shell. False when the page must do it itself. */
export function callShell(name: 'TovinUpdater' | 'NuSolBridge', method: ShellMethod, tag: string, ...args: string[]) {
  const shell = window[name] as Partial<Record<ShellMethod, (...args: string[]) => void>> | undefined
  if (typeof shell?.[method] !== 'function') return false
  try {
    shell[method](...args)
    return true
  } catch (error) {
    console.warn(`[${tag}]`, error)
    return false
  }
}

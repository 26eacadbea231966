import { callShell } from './shell'

/** Downloads an Android package and has it installed where the shell can do that. */
export function downloadApkFile(apkPath?: string, fileName?: string, event?: Event) {
  event?.stopImmediatePropagation()
  const isAddress = (path: string) => path.startsWith('http')
  const asked = apkPath || '/tovin.apk'
  const path = asked.startsWith('/') || isAddress(asked) ? asked : `/${asked}`
  const name = fileName || path.split('/').pop() || 'app.apk'
  const address = isAddress(path) ? path : `${location.origin}${path}?v=${Date.now()}`

  try {
    window.showGuideToast?.(`📲 ${name} indiriliyor... Kurulum ekranı açılacaktır.`)
  } catch {
    // The download matters, not its notice.
  }
  if (callShell('TovinUpdater', 'downloadAndInstall', 'APK Download', address)) {
    event?.preventDefault()
    return
  }
  try {
    // Some shells take this name to mean the system's browser.
    window.open(address, '_system')
  } catch {
    // The link below downloads as well.
  }
  followNewLink(address, 600, name)
}

export const installTovinSshApp = (event?: Event) => downloadApkFile('/tovin.ssh.apk', 'tovin.ssh.apk', event)

/** Opens an address outside the app. True when the clicked link should do it by itself. */
export function openExternalWebUrl(url: string, event?: Event): boolean {
  if (!url) return false
  const address = /^https?:\/\//.test(url) ? url : `${location.origin}${url.startsWith('/') ? '' : '/'}${url}`

  event?.stopPropagation()
  if (
    callShell('TovinUpdater', 'openExternalUrl', 'External URL', address) ||
    callShell('NuSolBridge', 'openExternalUrl', 'External URL', address) ||
    openWindow(address)
  ) {
    event?.preventDefault()
    return false
  }
  if (event?.target instanceof Element && event.target.closest('a')) return true
  followNewLink(address, 300)
  return false
}

function openWindow(address: string): boolean {
  try {
    const opened = window.open(address, '_blank')
    if (opened) opened.opener = null
    return Boolean(opened)
  } catch (error) {
    console.warn('[External URL]', error)
    return false
  }
}

function followNewLink(address: string, removeAfterMs: number, download?: string) {
  try {
    const link = document.createElement('a')
    link.href = address
    link.target = '_blank'
    link.rel = 'noopener noreferrer'
    if (download) link.download = download
    document.body.appendChild(link)
    link.click()
    setTimeout(() => link.remove(), removeAfterMs)
  } catch {
    location.href = address
  }
}

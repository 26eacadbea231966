import { isAndroidWebView } from '@/platform/device'
import { saveFile } from '@/platform/files/saving'
import { openNewWindow } from '@/platform/newWindow'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import type { Destination } from './destination'

type Installer = Extract<Destination, { to: 'installer' }>
type Download = Extract<Destination, { to: 'download' }>

/** Installs an Android package where a shell can, and saves it elsewhere. */
export function installPackage({ address, name }: Installer, { toast, voice }: Pick<Workspace, 'toast' | 'voice'>) {
  voice.saveCurrentVoiceAndPromptDrafts()
  const newest = new URL(address)
  newest.searchParams.set('v', String(Date.now()))
  if (shell.offers('downloadAndInstall')) {
    toast.showGuideToast(`📲 ${name} indiriliyor... Tamamlandığında kurulum penceresi otomatik açılacaktır.`)
    if (shell.run('downloadAndInstall', [newest.href])) return
  }
  if (installsInLearningApp(newest.href)) return toast.showGuideToast(`📲 ${name} indiriliyor...`)
  toast.showGuideToast(`📥 ${name} indirme başlatıldı!`)
  openNewWindow(newest.href, name)
}

function installsInLearningApp(address: string): boolean {
  const bridge = window.TovinYorunBridge
  if (typeof bridge?.downloadAndInstallApk !== 'function') return false
  try {
    bridge.downloadAndInstallApk(address)
    return true
  } catch (error) {
    console.warn('[APK Download]', error)
    return false
  }
}

const types: Record<string, string> = {
  pdf: 'application/pdf',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  ppt: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
}
const typeOf = (name: string) => types[name.split('.').pop()!.toLowerCase()] ?? 'application/octet-stream'

/** Brings a file of the server's to this device. */
export async function downloadFile(
  { address, path, name }: Download,
  { toast, documents }: Pick<Workspace, 'toast' | 'documents'>,
) {
  toast.showGuideToast(`📥 ${name} indiriliyor...`)
  if (shell.run('downloadFile', [address, name, typeOf(name)])) return
  if (isAndroidWebView()) return void documents.openMdViewerModal(path || address)
  try {
    const response = await fetch(address)
    if (!response.ok) throw new Error(`İndirme hatası: ${response.status}`)
    saveFile(await response.blob(), name)
  } catch (error) {
    console.warn('[Direct download fallback]', error)
    openNewWindow(address, name)
  }
}

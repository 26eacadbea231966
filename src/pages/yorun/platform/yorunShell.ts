import { bridgeTo } from '@/platform/shell'

/** What the tablet's own shell offers. Other shells and browsers lack it. */
export interface YorunShellMethods {
  getVersionCode(): number | string
  getVersionName(): string
  /** Downloads the package and opens the system's installer. How it goes comes to the callbacks on the window. */
  downloadAndInstallApk(url: string): void
  /** Reloads the page. */
  syncNow(): void
  speak(text: string, lang: string): void
  stopSpeak(): void
}

export const yorunShell = bridgeTo<YorunShellMethods>(
  () => (globalThis as { TovinYorunBridge?: Partial<YorunShellMethods> }).TovinYorunBridge,
)

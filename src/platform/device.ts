import { shell } from './shell'

/** How a device describes itself when it asks for access. */
export interface DetectedDevice {
  platform: string
  browser: string
  os: string
  screen: string
  language: string
  timezone: string
  user_agent: string
}

const firstMatch = (agent: string, table: [RegExp, string][], otherwise: string) =>
  table.find(([mark]) => mark.test(agent))?.[1] ?? otherwise

export const browserOf = (agent: string) =>
  firstMatch(
    agent,
    [
      [/edg/i, 'Edge'],
      [/chrome/i, 'Chrome'],
      [/firefox/i, 'Firefox'],
      [/safari/i, 'Safari'],
    ],
    'Tarayıcı',
  )

export const systemOf = (agent: string) =>
  firstMatch(
    agent,
    [
      [/android/i, 'Android'],
      [/iphone|ipad|ipod/i, 'iOS'],
      [/windows/i, 'Windows'],
      [/macintosh/i, 'macOS'],
      [/linux/i, 'Linux'],
    ],
    'Web',
  )

export function detectDevice(): DetectedDevice {
  const agent = navigator.userAgent || ''
  const os = systemOf(agent)
  return {
    platform: os,
    browser: browserOf(agent),
    os,
    screen: `${globalThis.screen?.width || 0}x${globalThis.screen?.height || 0}`,
    language: navigator.language || 'tr',
    timezone: timezone(),
    user_agent: agent,
  }
}

function timezone(): string {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone || 'UTC'
  } catch {
    return 'UTC'
  }
}

/** The page runs inside the Android shell: any one of its marks is enough. */
export function runsInShell(): boolean {
  const agent = navigator.userAgent || ''
  const hasFlag = (globalThis as { __TOVIN_NATIVE_SAFE_INSETS__?: boolean }).__TOVIN_NATIVE_SAFE_INSETS__ === true
  return (/android/i.test(agent) && /wv/i.test(agent)) || /tovinnative/i.test(agent) || shell.isPresent() || hasFlag
}

/** The page runs in a web view of Android's, which saves no files and opens no tabs by itself. */
export const isAndroidWebView = () => /TovinNative|Android.*\bwv\b/i.test(navigator.userAgent || '')

import { downloadApkFile, installTovinSshApp, openExternalWebUrl } from './links'
import { postCrashReport, reportAndHealBootFailure } from './recovery'
import { isAppActuallyRendered, uncloakApp } from './rendered'
import { forgetStarts, holdBackUpdates, isManualRefresh, isReloadLoop, recordStart } from './starts'
import { insistOnStyles } from './styles'

/*
 * The first script of the main page. It stands inline in the head and needs nothing that can fail to load, so that a
 * start that fails ends in a repair or in a way out, never in a blank page. Browser calls stay within what old web
 * views have; the build lowers the syntax only.
 */

const BLANK_AFTER_MS = 3500
const bootErrors: string[] = []

const HARMLESS_ERRORS = ['ResizeObserver']
const HARMLESS_REJECTIONS = ['AbortError', 'Failed to fetch', 'NetworkError', 'NotAllowedError']
const mentions = (text: string, marks: string[]) => marks.some((mark) => text.includes(mark))

function start() {
  window.__TOVIN_MOUNTED__ = false
  window.__TOVIN_BOOT_ERRORS__ = bootErrors
  window.__TOVIN_RELOAD_LOOP_DETECTED__ = false

  countThisStart(Date.now())

  window.isAppActuallyRendered = window.__isAppActuallyRendered__ = isAppActuallyRendered
  window.reportAndHealBootFailure = window.__reportAndHealBootFailure__ = reportAndHealBootFailure
  window.downloadApkFile = downloadApkFile
  window.installTovinSshApp = installTovinSshApp
  window.openExternalWebUrl = openExternalWebUrl

  insistOnStyles()
  window.addEventListener('error', collectError)
  window.addEventListener('unhandledrejection', collectRejection)
  document.addEventListener('DOMContentLoaded', () => setTimeout(reportBlankScreen, BLANK_AFTER_MS))
}

function countThisStart(now: number) {
  if (isManualRefresh()) return forgetStarts()
  const starts = recordStart(now)
  if (!isReloadLoop(starts, now)) return
  window.__TOVIN_RELOAD_LOOP_DETECTED__ = true
  holdBackUpdates(now)
  const seconds = Math.round((now - starts[0]!) / 1000)
  postCrashReport('infinite_reload_loop_detected', `Reloads: ${starts.length} in ${seconds}s`, 90).catch(() => {})
}

function collectError({ message, error, filename, lineno }: ErrorEvent) {
  if (message === 'Script error.' || mentions(message || '', HARMLESS_ERRORS)) return
  bootErrors.push(message || 'Boot JS Error')
  setTimeout(reportAndHealBootFailure, 1200, message, error?.stack || (filename ? `${filename}:${lineno}` : ''))
}

function collectRejection({ reason }: PromiseRejectionEvent) {
  const text = String(reason?.message || reason || 'Unhandled Promise Rejection')
  // The name of an error tells of an aborted or refused call; its message need not.
  if (mentions(`${reason?.name} ${text}`, HARMLESS_REJECTIONS)) return
  bootErrors.push(text)
  setTimeout(reportAndHealBootFailure, 1500, text, reason?.stack || '')
}

function reportBlankScreen() {
  uncloakApp()
  reportAndHealBootFailure('boot_watchdog_timeout_blank_screen', bootErrors.join('; ') || 'boot_empty_dom_detected')
}

start()

import type { App } from 'vue'

const REPORT_AFTER_MS = 800

/** Tells the boot guardian of errors inside the application, which reports them if nothing has come onto the screen. */
export function installErrorHook(app: App) {
  app.config.errorHandler = (error, _component, info) => {
    console.error('[Tovin]', error, info)
    const { message, stack } = asError(error)
    ;(window.__TOVIN_BOOT_ERRORS__ ??= []).push(`${message} (${info})`)
    setTimeout(() => {
      const report = window.reportAndHealBootFailure ?? window.__reportAndHealBootFailure__
      report?.(`[application] ${message}`, stack || `[component] ${info}`)
    }, REPORT_AFTER_MS)
  }
}

const asError = (error: unknown): { message: string; stack?: string } =>
  error instanceof Error && error.message ? error : { message: String(error) }

import { getCurrentInstance, inject, onScopeDispose, provide, watch, type InjectionKey } from 'vue'
import { useListener } from '../useListener'

const onViewKey: InjectionKey<() => boolean> = Symbol('on view')

/** For what keeps its content while something else is shown, as the main screens do: whether the content is on view. */
export const provideOnView = (isOnView: () => boolean) => provide(onViewKey, isOnView)

/**
 * Runs something at once, and again and again: `every` so many milliseconds, one run at a time. It rests while the page
 * or the screen that it stands on is hidden, and ends with the component or scope in which it was called.
 */
export function usePolling(every: number, run: () => unknown) {
  const isOnView = getCurrentInstance() ? inject(onViewKey, () => true) : () => true
  let dueAt = 0
  let isRunning = false
  let hasEnded = false
  let timer: ReturnType<typeof setTimeout> | undefined

  async function goOn() {
    clearTimeout(timer)
    if (hasEnded || isRunning || document.hidden || !isOnView()) return
    const wait = dueAt - performance.now()
    if (wait > 0) return void (timer = setTimeout(goOn, wait))
    dueAt = performance.now() + every
    isRunning = true
    try {
      await run()
    } catch (error) {
      console.warn('[Polling]', error)
    }
    isRunning = false
    void goOn()
  }

  /** However short the pause seems: a sleeping machine may not count it, and wakes without its network. */
  function comeBack() {
    dueAt = 0
    void goOn()
  }
  useListener(document, 'visibilitychange', comeBack)
  useListener(window, 'online', comeBack)
  onScopeDispose(() => {
    hasEnded = true
    clearTimeout(timer)
  })
  watch(isOnView, goOn)
  void goOn()
}

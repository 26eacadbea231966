import {
  type App,
  type Component,
  computed,
  createApp,
  defineAsyncComponent,
  defineComponent,
  Fragment,
  getCurrentInstance,
  h,
  inject,
  isRef,
  KeepAlive,
  markRaw,
  nextTick,
  onActivated,
  onBeforeMount,
  onBeforeUnmount,
  onBeforeUpdate,
  onDeactivated,
  onMounted,
  onUnmounted,
  onUpdated,
  provide,
  reactive,
  readonly,
  ref,
  shallowRef,
  Teleport,
  toRaw,
  toRef,
  toRefs,
  Transition,
  TransitionGroup,
  unref,
  useAttrs,
  useSlots,
  watch,
  watchEffect,
} from 'vue'
import { persistently } from '@/platform/later'
import EmptyBlock from '@/ui/EmptyBlock.vue'
import { ScreenPlace } from './frame/ScreenPlace'
import { outsideNames } from './tables/outsideNames'

/** What others describe by a template needs the compiler, which comes only with them: our own was compiled before. */
const loadTemplates = () => import('./outsideTemplates')

/** What scripts of others find in `Vue`: all of it would make the start of the chat heavier. */
const vueForOthers = {
  computed,
  /** For what fills a place of the page by itself, as the finance cockpit does. */
  createApp: (theirs: Component, props?: Record<string, unknown>) =>
    createApp(
      defineAsyncComponent(async () => {
        await persistently(loadTemplates)
        return theirs
      }),
      props,
    ),
  defineAsyncComponent,
  defineComponent,
  Fragment,
  getCurrentInstance,
  h,
  inject,
  isRef,
  KeepAlive,
  markRaw,
  nextTick,
  onActivated,
  onBeforeMount,
  onBeforeUnmount,
  onBeforeUpdate,
  onDeactivated,
  onMounted,
  onUnmounted,
  onUpdated,
  provide,
  reactive,
  readonly,
  ref,
  shallowRef,
  Teleport,
  toRaw,
  toRef,
  toRefs,
  Transition,
  TransitionGroup,
  unref,
  useAttrs,
  useSlots,
  watch,
  watchEffect,
}

/**
 * Gives each name what a script of others has put on the page's global scope, else what the page has of its own. Those
 * scripts stand below ours in the page: they find `Vue`, and no chat waits for them.
 */
export function registerOutsideComponents(app: App) {
  window.Vue = vueForOthers
  const haveRun = new Promise((goOn) => document.addEventListener('DOMContentLoaded', goOn))
  const brought = window as unknown as Record<string, Component | undefined>

  for (const [name, own] of Object.entries(outsideNames)) {
    const load = async () => {
      await haveRun
      const theirs = brought[name]
      if (!theirs) return own ? own() : EmptyBlock
      await loadTemplates()
      return theirs
    }
    app.component(
      name,
      defineAsyncComponent({ loader: () => persistently(load), loadingComponent: ScreenPlace, delay: 0 }),
    )
  }
}

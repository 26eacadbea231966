import {
  type App,
  type Component,
  computed,
  defineAsyncComponent,
  defineComponent,
  h,
  inject,
  isRef,
  markRaw,
  nextTick,
  onBeforeUnmount,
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
  unref,
  watch,
  watchEffect,
} from 'vue'
import { persistently } from '@/platform/later'
import EmptyBlock from '@/ui/EmptyBlock.vue'
import { ScreenPlace } from './frame/ScreenPlace'
import { outsideNames } from './tables/outsideNames'

/** What scripts of others find in `Vue`: all of it would make the start of the chat heavier. */
const vueForOthers = {
  computed,
  defineComponent,
  h,
  inject,
  isRef,
  markRaw,
  nextTick,
  onBeforeUnmount,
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
  unref,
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
      // Our own components were compiled before: what does that here comes only with those of others.
      await import('./outsideTemplates')
      return theirs
    }
    app.component(
      name,
      defineAsyncComponent({ loader: () => persistently(load), loadingComponent: ScreenPlace, delay: 0 }),
    )
  }
}

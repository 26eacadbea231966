import * as vue from 'vue'
import { persistently } from '@/platform/later'
import EmptyBlock from '@/ui/EmptyBlock.vue'
import { ScreenPlace } from './frame/ScreenPlace'
import { outsideNames } from './tables/outsideNames'

/** What others describe by a template needs the compiler, which comes only with them: our own was compiled before. */
const loadTemplates = () => import('./outsideTemplates')

/** What scripts of others find in `Vue`: all of it would make the start of the chat heavier. */
const vueForOthers = {
  computed: vue.computed,
  /** For what fills a place of the page by itself, as the finance cockpit does. */
  createApp: (theirs: vue.Component, props?: Record<string, unknown>) =>
    vue.createApp(
      vue.defineAsyncComponent(async () => {
        await persistently(loadTemplates)
        return theirs
      }),
      props,
    ),
  defineAsyncComponent: vue.defineAsyncComponent,
  defineComponent: vue.defineComponent,
  Fragment: vue.Fragment,
  getCurrentInstance: vue.getCurrentInstance,
  h: vue.h,
  inject: vue.inject,
  isRef: vue.isRef,
  KeepAlive: vue.KeepAlive,
  markRaw: vue.markRaw,
  nextTick: vue.nextTick,
  onActivated: vue.onActivated,
  onBeforeMount: vue.onBeforeMount,
  onBeforeUnmount: vue.onBeforeUnmount,
  onBeforeUpdate: vue.onBeforeUpdate,
  onDeactivated: vue.onDeactivated,
  onMounted: vue.onMounted,
  onUnmounted: vue.onUnmounted,
  onUpdated: vue.onUpdated,
  provide: vue.provide,
  reactive: vue.reactive,
  readonly: vue.readonly,
  ref: vue.ref,
  shallowRef: vue.shallowRef,
  Teleport: vue.Teleport,
  toRaw: vue.toRaw,
  toRef: vue.toRef,
  toRefs: vue.toRefs,
  Transition: vue.Transition,
  TransitionGroup: vue.TransitionGroup,
  unref: vue.unref,
  useAttrs: vue.useAttrs,
  useSlots: vue.useSlots,
  watch: vue.watch,
  watchEffect: vue.watchEffect,
}

/**
 * Gives each name what a script of others has put on the page's global scope, else what the page has of its own. Those
 * scripts stand below ours in the page: they find `Vue`, and no chat waits for them.
 */
export function registerOutsideComponents(app: vue.App) {
  window.Vue = vueForOthers
  const haveRun = new Promise((goOn) => document.addEventListener('DOMContentLoaded', goOn))
  const brought = window as unknown as Record<string, vue.Component | undefined>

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
      vue.defineAsyncComponent({ loader: () => persistently(load), loadingComponent: ScreenPlace, delay: 0 }),
    )
  }
}

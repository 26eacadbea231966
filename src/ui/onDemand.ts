import { defineAsyncComponent, type Component } from 'vue'
import { later } from '@/platform/later'
import EmptyBlock from './EmptyBlock.vue'

/** What stands in the component's place meanwhile. */
interface Places {
  loading?: Component
  missing?: Component
}

export type Load = () => Promise<{ default: Component }>

/**
 * A large component that is fetched when it is first shown. Where its file cannot be fetched, an empty block stands in
 * its place until the next try; the page goes on.
 */
export function onDemand(load: Load, places: Places = {}): Component {
  return defineAsyncComponent({
    loader: load,
    loadingComponent: places.loading,
    errorComponent: places.missing ?? EmptyBlock,
    onError: (error, retry, fail, attempts) => {
      console.warn('[On demand]', error)
      if (attempts <= 2) setTimeout(retry, 800 * attempts)
      else fail()
    },
  })
}

/** A part that the chat can begin without, but that nothing can stand in for: its place is empty until it is there. */
export const behindChat = (load: Load, loading?: Component): Component =>
  defineAsyncComponent({ loader: later(load), loadingComponent: loading, delay: 0 })

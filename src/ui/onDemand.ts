import { defineAsyncComponent, type Component } from 'vue'
import EmptyBlock from './EmptyBlock.vue'

/** What stands in the component's place meanwhile. */
interface Places {
  loading?: Component
  missing?: Component
}

/**
 * A large component that is fetched when it is first shown. Where its file cannot be fetched, an empty block stands in
 * its place until the next try; the page goes on.
 */
export function onDemand(load: () => Promise<{ default: Component }>, places: Places = {}): Component {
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

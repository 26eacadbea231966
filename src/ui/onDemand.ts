import { defineAsyncComponent, type Component } from 'vue'
import EmptyBlock from './EmptyBlock.vue'

/**
 * A large component that is fetched when it is first shown. Where its file cannot be fetched, an empty block stands in
 * its place until the next try; the page goes on.
 */
export function onDemand(load: () => Promise<{ default: Component }>): Component {
  return defineAsyncComponent({
    loader: load,
    errorComponent: EmptyBlock,
    onError: (error, retry, fail, attempts) => {
      console.warn('[On demand]', error)
      if (attempts <= 2) setTimeout(retry, 800 * attempts)
      else fail()
    },
  })
}

import { defineAsyncComponent, type Component } from 'vue'
import { later, persistently } from '@/platform/later'

export type Load = () => Promise<{ default: Component }>

/** A module with the component, or the component itself. */
type LoadPart = () => Promise<{ default: Component } | Component>

/**
 * A large component that is fetched when it is first shown, and asked for until it comes. Its place is empty meanwhile;
 * the page goes on.
 */
export const onDemand = (load: Load): Component => defineAsyncComponent(() => persistently(load))

/** A part that the chat can begin without, but that nothing can stand in for: its place is empty until it is there. */
export const behindChat = (load: LoadPart, loading?: Component): Component =>
  defineAsyncComponent({ loader: later(load), loadingComponent: loading, delay: 0 })

import { type App, type Component, computed, h, nextTick, onMounted, reactive, ref, watch } from 'vue'
import EmptyBlock from '@/ui/EmptyBlock.vue'
import { onDemand } from '@/ui/onDemand'
import { outsideNames } from './tables/outsideNames'

/** What the outside screens build themselves with: they bring render functions, which need no template compiler. */
const framework = { computed, h, nextTick, onMounted, reactive, ref, watch }

/** Gives each name what a script has put on the page's global scope by now, else what the page has of its own. */
export function registerOutsideComponents(app: App) {
  window.Vue = framework
  const brought = window as unknown as Record<string, Component | undefined>
  for (const [name, own] of Object.entries(outsideNames))
    app.component(name, brought[name] ?? (own ? onDemand(own) : EmptyBlock))
}

import {
  type App,
  type Component,
  computed,
  defineAsyncComponent,
  h,
  nextTick,
  onMounted,
  reactive,
  ref,
  watch,
} from 'vue'
import { persistently } from '@/platform/later'
import EmptyBlock from '@/ui/EmptyBlock.vue'
import { onDemand } from '@/ui/onDemand'
import { outsideNames } from './tables/outsideNames'

/** What the outside screens build themselves with. */
const framework = { computed, h, nextTick, onMounted, reactive, ref, watch }

type Brought = Component & { template?: string; components?: Record<string, Brought> }

const hasTemplate = ({ template, components = {} }: Brought): boolean =>
  Boolean(template) || Object.values(components).some(hasTemplate)

/** Our own components were compiled before: what does that here comes only with a script that needs it. */
function compiled(brought: Brought): Component {
  if (!hasTemplate(brought)) return brought
  return defineAsyncComponent(async () => {
    await persistently(() => import('./outsideTemplates'))
    return brought
  })
}

/** Gives each name what a script has put on the page's global scope by now, else what the page has of its own. */
export function registerOutsideComponents(app: App) {
  window.Vue = framework
  const brought = window as unknown as Record<string, Brought | undefined>
  for (const [name, own] of Object.entries(outsideNames)) {
    const theirs = brought[name]
    app.component(name, theirs ? compiled(theirs) : own ? onDemand(own) : EmptyBlock)
  }
}

import { type App, type Component, computed, h, nextTick, onMounted, reactive, ref, watch } from 'vue'
import EmptyBlock from '@/ui/EmptyBlock.vue'
import { onDemand } from '@/ui/onDemand'

/** Components that scripts of others may bring. The page finds them by these names. */
const names = [
  'TovinZipPreviewModal',
  'TovinMdViewerModal',
  'TovinNotificationCenterModal',
  'TovinDuviVozModal',
  'TovinFactoryModal',
  'TovinRadarModal',
  'TovinUserIdentityModule',
  'TovinVoiceTelemetryModule',
  'TovinTelemetryUi',
  'TovinFactoryDmsModule',
  'TovinToolAccordion',
  'TovinCrmScreen',
  'TovinTasksScreen',
] as const

/** Those that are part of this page. */
const own: Partial<Record<(typeof names)[number], Component>> = {
  TovinVoiceTelemetryModule: onDemand(() => import('@/features/voice/TovinVoiceTelemetryModule.vue')),
}

/** What the outside screens build themselves with: they bring render functions, which need no template compiler. */
const framework = { computed, h, nextTick, onMounted, reactive, ref, watch }

/**
 * Gives each name what a script has put on the page's global scope by now, else what the page has of its own, else an
 * empty block, so that the page goes on without it.
 */
export function registerScreenComponents(app: App) {
  window.Vue = framework
  const brought = window as unknown as Record<string, Component | undefined>
  for (const name of names) app.component(name, brought[name] ?? own[name] ?? EmptyBlock)
}

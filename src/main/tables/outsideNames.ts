import type { Load } from '@/ui/onDemand'

/**
 * Components that scripts of others may bring: the page looks for them under these names. Where no script has brought
 * one, ours stands in its place, else nothing.
 */
export const outsideNames: Record<string, Load | null> = {
  TovinZipPreviewModal: null,
  TovinMdViewerModal: null,
  TovinNotificationCenterModal: null,
  TovinDuviVozModal: null,
  TovinFactoryModal: null,
  TovinRadarModal: null,
  TovinUserIdentityModule: () => import('@/features/users/accounts/TovinUserIdentityModule.vue'),
  TovinVoiceTelemetryModule: () => import('@/features/voice/TovinVoiceTelemetryModule.vue'),
  TovinTelemetryUi: () => import('@/features/cockpit/system/TovinTelemetryUi.vue'),
  TovinFactoryDmsModule: null,
  TovinToolAccordion: null,
  TovinCrmScreen: null,
  TovinTasksScreen: null,
}

import { MessagesSquare, Puzzle, ShieldCheck, Smartphone } from '@lucide/vue'
import type { Component } from 'vue'
import type { Load } from '@/ui/onDemand'
import type { WorkspaceView } from '@/workspace'

export interface PageWindow {
  /** Read out; a sheet shows it, too. */
  title: string
  isOpen(workspace: WorkspaceView): boolean
  close(workspace: WorkspaceView): void
  /**
   * Going back takes a step inside the window first, while there is one: answers whether it has taken one. Otherwise
   * the back key, the browser's back step and Escape close the window.
   */
  stepBack?(workspace: WorkspaceView): boolean
  /** It stands in a panel with its title and a cross. Otherwise it covers the page and draws all of itself. */
  sheet?: { wide?: boolean; tall?: boolean; facts?: string; icon?: Component }
  /** The z-index at which it lies. It rises where something else is open already: what opens later lies on top. */
  level?: number
  /** The name of its entry in the page's history, where others may look for it. */
  historyMark?: string
  /** While nothing else is open, the Android back key stays with the shell. */
  leavesBackKey?: boolean
  /** Fetched when the window is first opened; its place is there at once. A window without one does not open. */
  load?: Load
}

/** The large windows that can lie over the page. What closes them in their turn, and keeps the keyboard inside, is given. */
export const pageWindows: PageWindow[] = [
  {
    title: 'Doküman Görüntüleyici',
    isOpen: ({ documents }) => documents.showMdViewerModal,
    close: ({ documents }) => documents.closeMdViewerModal(),
    level: 200,
    historyMark: 'md-viewer',
    load: () => import('../windows/DocumentWindow.vue'),
  },

  {
    title: 'ZIP İçeriği',
    isOpen: ({ zipPreview }) => zipPreview.showZipPreviewModal,
    close: ({ zipPreview }) => zipPreview.closeZipPreviewModal(),
    level: 220,
    historyMark: 'zip-preview',
    load: () => import('@/features/zipPreview/ZipPreview.vue'),
  },

  {
    title: 'Görsel İnceleyici',
    isOpen: ({ lightbox }) => lightbox.showLightbox,
    close: ({ lightbox }) => lightbox.closeLightbox(),
    level: 240,
    historyMark: 'lightbox',
    load: () => import('@/features/lightbox/Lightbox.vue'),
  },

  {
    title: 'Yazılım Fabrikası',
    isOpen: ({ factory }) => factory.showFactoryModal,
    close: ({ factory }) => factory.closeFactoryModalSafe(),
    stepBack: ({ factory }) => factory.stepBackInFactory(),
    load: () => import('@/features/factory/inside/FactoryWindow.vue'),
  },

  {
    title: 'Fabrika Ajanları',
    isOpen: ({ agents }) => agents.showFactoryDmsModal,
    close: ({ agents }) => (agents.showFactoryDmsModal = false),
    load: () => import('@/features/agents/inside/AgentsWindow.vue'),
  },

  {
    title: 'Fabrika Onayları',
    isOpen: ({ agents }) => agents.showFactoryApprovalsModal,
    close: ({ agents }) => (agents.showFactoryApprovalsModal = false),
    sheet: { icon: ShieldCheck },
    load: () => import('@/features/agents/inside/approvals/ApprovalsWindow.vue'),
  },

  {
    title: 'Fabrika İletişim Panosu',
    isOpen: ({ agents }) => agents.showFactoryCommsModal,
    close: ({ agents }) => (agents.showFactoryCommsModal = false),
    sheet: { icon: MessagesSquare },
    load: () => import('@/features/agents/inside/messages/MessagesWindow.vue'),
  },

  {
    title: 'Repo Lab',
    isOpen: ({ lab }) => lab.showDuviVozModal,
    close: ({ lab }) => (lab.showDuviVozModal = false),
    load: () => import('@/features/lab/inside/LabWindow.vue'),
  },

  {
    title: 'Tovin Radar',
    isOpen: ({ radar }) => radar.showRadarModal,
    close: ({ radar }) => (radar.showRadarModal = false),
    load: () => import('@/features/radar/inside/window/RadarWindow.vue'),
  },

  {
    title: 'Radar Keşfi',
    isOpen: ({ radar }) => radar.activeRadarInsight !== null,
    close: ({ radar }) => (radar.activeRadarInsight = null),
    leavesBackKey: true,
    load: () => import('@/features/radar/inside/deck/InsightDetail.vue'),
  },

  {
    title: 'Verimlilik Raporu',
    isOpen: ({ cockpit }) => cockpit.showEfficiencyReportModal,
    close: ({ cockpit }) => cockpit.closeEfficiencyReport(),
    level: 120,
    load: () => import('@/features/cockpit/efficiency/ReportWindow.vue'),
  },

  {
    title: 'Job Dosyası',
    isOpen: ({ cockpit }) => cockpit.selectedJob !== null,
    close: ({ cockpit }) => (cockpit.selectedJob = null),
    load: () => import('@/features/cockpit/jobs/JobSheet.vue'),
  },

  {
    title: 'Ajan Yetenekleri',
    isOpen: ({ users }) => users.showSkillsModal,
    close: ({ users }) => (users.showSkillsModal = false),
    sheet: { wide: true, tall: true, facts: 'Sistem & Ajan Yetenekleri', icon: Puzzle },
    load: () => import('@/features/users/skills/SkillsWindow.vue'),
  },

  {
    title: 'Cihaz Yetkilendirme & Güvenlik',
    isOpen: ({ users }) => users.showDevicesModal,
    close: ({ users }) => (users.showDevicesModal = false),
    sheet: { wide: true, tall: true, icon: Smartphone },
    load: () => import('@/features/users/devices/DevicesWindow.vue'),
  },

  {
    title: 'Kullanıcının Cihazları',
    isOpen: ({ users }) => users.userDevicesModalTarget !== null,
    close: ({ users }) => (users.userDevicesModalTarget = null),
    sheet: {},
    load: () => import('@/features/users/devices/UserDevicesWindow.vue'),
  },

  {
    title: '⚠️ Aktif Görev Devam Ediyor',
    isOpen: ({ connections }) => connections.showSwitchDirectiveModal,
    close: ({ connections }) => (connections.showSwitchDirectiveModal = false),
    sheet: {},
    load: () => import('@/features/connections/googleAccounts/SwitchDirectiveWindow.vue'),
  },

  {
    title: '⏳ Google AI Kota Sınırına Ulaşıldı',
    isOpen: ({ connections }) => connections.showQuotaSwitchModal && connections.quotaSwitchData !== null,
    close: ({ connections }) => (connections.showQuotaSwitchModal = false),
    sheet: {},
    load: () => import('@/features/connections/googleAccounts/QuotaSwitchWindow.vue'),
  },

  {
    title: '➕ Yeni Google Aboneliği Tanımla',
    isOpen: ({ connections }) => connections.showAddGoogleModal,
    close: ({ connections }) => (connections.showAddGoogleModal = false),
    sheet: {},
    load: () => import('@/features/connections/googleAccounts/AddAccountWindow.vue'),
  },

  {
    title: '🤖 Abacus AI CLI Aboneliği & Oturum Açma',
    isOpen: ({ connections }) => connections.showAbacusLoginModal,
    close: ({ connections }) => (connections.showAbacusLoginModal = false),
    sheet: {},
    load: () => import('@/features/connections/abacus/AbacusWindow.vue'),
  },

  {
    title: '🐋 DeepSeek Harness (dsh) API Anahtarı',
    isOpen: ({ connections }) => connections.showDeepSeekKeyModal,
    close: ({ connections }) => (connections.showDeepSeekKeyModal = false),
    sheet: {},
    load: () => import('@/features/connections/deepseek/DeepSeekWindow.vue'),
  },
]

import { inject, onScopeDispose, provide, reactive, ref, watch, type InjectionKey } from 'vue'
import { leftInChat, notedHere } from '@/text/notedHere'
import { createDrafts, type Drafts } from '@/ui/fields/drafts'
import { useInside, useWorkspace, type Workspace } from '@/workspace'
import { createFeed } from '../seed/createFeed'
import { createBooks } from './state/createBooks'
import { createCourses } from './state/createCourses'
import { createFeedView, type FeedNeighbours } from './state/createFeedView'
import { createHandOver } from './state/createHandOver'
import { createInstallations } from './state/createInstallations'
import { createMediaViewer } from './state/createMediaViewer'
import { createReport } from './state/createReport'
import { createVoicePrompt } from './state/createVoicePrompt'

/** All that the window shows. It begins anew each time the radar is opened. */
export function createRadarWindow(
  { handleRadarSendToChat, leave }: ReturnType<typeof createHandOver>,
  installations: ReturnType<typeof createInstallations>,
  { showGuideToast }: Pick<Workspace['toast'], 'showGuideToast'>,
  drafts: Drafts,
) {
  const { cards, reportItems } = reactive(createFeed())
  const notify: FeedNeighbours['notify'] = (message, hasFailed) =>
    hasFailed ? showGuideToast(message, 'Uyarı', '⚠️') : showGuideToast(message, 'Tovin Radar', '📡')
  const noteOrder: FeedNeighbours['noteOrder'] = (message, missing, card) => {
    if (card) card.missing = missing
    showGuideToast(message, notedHere(missing), '📝')
  }
  const common = { cards, reportItems, drafts, notify, noteOrder, isExecuted: ref(false) }

  const feed = createFeedView(common)
  const courses = createCourses({ noteOrder, reportItemOf: feed.reportItemOf })
  const books = createBooks({ noteOrder, reportItemOf: feed.reportItemOf })
  const media = createMediaViewer({ visibleCards: feed.visibleCards, openMindmapModal: books.openMindmapModal })
  const report = createReport({
    ...common,
    activeTab: feed.activeTab,
    sendToChat(prompt, order, isOwn) {
      showGuideToast(order, leftInChat, '📝')
      handleRadarSendToChat({ prompt, isOwn })
    },
  })
  const voice = createVoicePrompt({
    notify,
    drafts,
    scopeLabel: () => feed.currentScopeLabel.value,
    stopReportMic: report.stopMic,
    openBook: () => books.selectedBookForSummary.value ?? books.selectedBookForMindmap.value,
    synthesizeBookToMemory: books.synthesizeBookToMemory,
    saveInstallation: installations.saveInstallation,
    closeBooks: () => {
      books.closeBookSummaryModal()
      books.closeMindmapModal()
    },
    sendToChat: (prompt, groupTitle, isOwn) => handleRadarSendToChat({ prompt, isOwn, groupTitle }),
  })

  function setTab(tab: string) {
    feed.activeTab.value = tab
    media.activeMediaIndex.value = 0
    report.followTab()
  }

  installations.loadSavedInstallations(cards)
  const stopFollowing = installations.follow({
    cards,
    installed(card, info) {
      card.installationInfo = info
      if (card.isLibrary) card.libraryStatus = 'synthesized'
      if (card.isAcademy) card.academyStatus = 'completed'
      card.singleExecuted = true
      notify(`✅ ${card.headline.slice(0, 30)}... kurulum bilgisi güncellendi!`)
    },
  })
  onScopeDispose(stopFollowing)

  return { feed, courses, books, media, report, voice, setTab, leave }
}

const open = (...needs: Parameters<typeof createRadarWindow>) => reactive(createRadarWindow(...needs))
const key: InjectionKey<ReturnType<typeof open>> = Symbol('radar window')

export function provideRadarWindow() {
  const { toast, users } = useWorkspace()
  const window = open(useInside(createHandOver), useInside(createInstallations), toast, useInside(createDrafts))
  // Nobody sees behind the lock that the microphone is open.
  watch(
    () => users.isAppSessionLocked,
    () => {
      window.report.stopMic()
      if (window.voice.isVoiceRecording) window.voice.toggleVoiceModalRecording()
    },
  )
  provide(key, window)
  return window
}

export const useRadarWindow = () => inject(key)!

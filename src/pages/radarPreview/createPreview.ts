import { computed, inject, reactive, ref, shallowRef, type InjectionKey } from 'vue'
import { localStore } from '@/platform/storage'
import { createNotice } from '@/ui/notice'
import { leavePage } from '../shared/leavePage'
import { cards as cardSeeds, dictated, reportRows, type Course } from './seed/cards'
import { tabs } from './seed/tabs'

const STORAGE_KEY = 'tovin_radar_prompt_draft'
const REPORT_OPEN_KEY = 'tovin_radar_report_open'
const DICTATION_MS = 2500
const EXECUTION_MS = 1500
const TOAST_MS = 3000

const clock = new Intl.DateTimeFormat('tr-TR', { hour: '2-digit', minute: '2-digit' })

/** The radar's flow to try out. All but the draft and the open drawer begins anew with each load. */
export function createPreview() {
  const cards = reactive(
    cardSeeds.map((seed) => ({
      ...seed,
      inReport: true,
      isPanelOpen: false,
      note: '',
      isSingleExecuted: false,
      isBought: false,
    })),
  )
  type Card = (typeof cards)[number]
  const rows = reactive(reportRows.map((row) => ({ ...row, isChosen: true, done: null as Done | null })))

  const { text: toast, tell } = createNotice(() => {})
  const showToast = (words: string) => tell(words, TOAST_MS)

  const activeTab = ref('')
  const shownCards = computed(() =>
    cards.filter(({ categories }) => ['', 'all'].includes(activeTab.value) || categories.includes(activeTab.value)),
  )
  /** Before the first choice the page speaks in its own words. */
  const filter = computed(() => ({
    label: tabs.find(({ key }) => key === activeTab.value)?.label ?? 'Tümü (Birleşik Akış)',
    count: activeTab.value ? `${shownCards.value.length} süzülmüş içerik` : '4 süzülmüş yüksek-sinyal içerik',
  }))
  const filterFeed = (key: string) => void (activeTab.value = key)

  const isExecuted = ref(false)
  const isExecuting = ref(false)
  const currentVersion = ref('1.3')
  const hasScanned = ref(false)
  const sealedFile = ref('')

  function triggerSimulatedScan() {
    if (isExecuted.value) return showToast('Mevcut rapor icraat sürecinde. Yeni tarama sonraki güne aktarılıyor.')
    currentVersion.value = (Number(currentVersion.value) + 0.1).toFixed(1)
    hasScanned.value = true
    showToast(`Yeni içerikler tarandı: Rapor otomatik v${currentVersion.value} olarak güncellendi!`)
  }

  function triggerExecution() {
    if (isExecuted.value || isExecuting.value) return
    isExecuting.value = true
    setTimeout(() => {
      isExecuting.value = false
      isExecuted.value = true
      stopMicrophone()
      localStore.remove(STORAGE_KEY)
      sealedFile.value = `DMS/devreye_alma_${new Date().toISOString().slice(0, 10)}_vFinal.md`
      showToast('İcraat başlatıldı! Karar kütüğü ve DMS kaydı mühürlendi.')
    }, EXECUTION_MS)
  }

  const draftText = ref(localStore.read(STORAGE_KEY) ?? '')
  const draft = computed({
    get: () => draftText.value,
    set: (words) => {
      draftText.value = words
      localStore.write(STORAGE_KEY, words)
    },
  })

  const isRecording = ref(false)
  let speech: ReturnType<typeof setTimeout> | undefined

  function startMicrophone() {
    isRecording.value = true
    speech = setTimeout(() => {
      // What the owner has written stays.
      if (!draft.value.includes(dictated)) draft.value = [draft.value.trimEnd(), dictated].filter(Boolean).join(' ')
      stopMicrophone()
      showToast('Sesli talimat başarıyla metne döküldü ve taslak olarak kaydedildi!')
    }, DICTATION_MS)
  }

  function stopMicrophone() {
    clearTimeout(speech)
    isRecording.value = false
  }

  function toggleMicrophone() {
    if (isExecuted.value) return
    if (isRecording.value) stopMicrophone()
    else startMicrophone()
  }

  const isReportOpen = ref(localStore.read(REPORT_OPEN_KEY) === 'true')

  function openReportModal() {
    isReportOpen.value = true
    localStore.write(REPORT_OPEN_KEY, 'true')
  }

  function closeReportModal() {
    isReportOpen.value = false
    localStore.write(REPORT_OPEN_KEY, 'false')
    stopMicrophone()
  }

  function toggleCardInReport(card: Card) {
    if (isExecuted.value) return alert('Rapor şu an icraatta ve kilitli. Yeni bulgular bir sonraki döngüye eklenecek.')
    card.inReport = !card.inReport
    showToast(`${card.reportTitle} ${card.inReport ? 'devreye alma raporuna eklendi.' : 'rapordan çıkarıldı.'}`)
  }

  const toggleMicroPanel = (card: Card) => void (card.isPanelOpen = !card.isPanelOpen)

  function triggerMicroExec(card: Card) {
    const { title, rowId } = card.single!
    const note = card.note.trim()
    showToast(`⚡ Tekil İcraat Başlatıldı: ${title}${note && ` ("${note}")`}`)
    Object.assign(card, { note: '', isPanelOpen: false, isSingleExecuted: true })
    const row = rows.find(({ id }) => id === rowId)
    if (!row) return
    row.isChosen = true
    row.done ??= { at: clock.format(new Date()), note }
  }

  const buying = shallowRef<{ card: Card; course: Course } | null>(null)
  const currentPurchaseCourse = computed(() => buying.value?.course ?? null)
  const openPurchaseModalStandalone = (card: Card) => void (buying.value = { card, course: card.course! })
  const closePurchaseModalStandalone = () => void (buying.value = null)

  function approvePurchaseStandalone() {
    if (!buying.value) return
    const { card, course } = buying.value
    closePurchaseModalStandalone()
    card.isBought = true
    showToast(`✅ "${course.title.slice(0, 30)}..." onaylandı! Tovin eğitimi izlemeye başladı.`)
  }

  return reactive({
    rows,
    toast,
    activeTab,
    shownCards,
    filter,
    filterFeed,
    isExecuted,
    isExecuting,
    currentVersion,
    hasScanned,
    sealedFile,
    triggerSimulatedScan,
    triggerExecution,
    draft,
    isRecording,
    toggleMicrophone,
    isReportOpen,
    openReportModal,
    closeReportModal,
    toggleCardInReport,
    toggleMicroPanel,
    triggerMicroExec,
    currentPurchaseCourse,
    openPurchaseModalStandalone,
    closePurchaseModalStandalone,
    approvePurchaseStandalone,
    goBackToChat: leavePage,
  })
}

/** A line of the report that was put to work alone. */
interface Done {
  at: string
  note: string
}

export type Preview = ReturnType<typeof createPreview>
export type ShownCard = Preview['shownCards'][number]

export const previewKey: InjectionKey<Preview> = Symbol('radar preview')
export const usePreview = () => inject(previewKey)!

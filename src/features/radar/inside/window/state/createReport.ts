import { computed, customRef, onScopeDispose, ref, type Ref } from 'vue'
import { createDictation } from '@/platform/dictation'
import { localStore } from '@/platform/storage'
import { timeOfDay } from '@/text/clock'
import { reportTexts, type ReportMode } from '../../seed/reports'
import type { FeedNeighbours } from './createFeedView'
import { hearBehind, notUnderstood } from './hearing'

interface Neighbours extends Omit<FeedNeighbours, 'cards'> {
  activeTab: Ref<string>
  /** What is said with it tells of an order that begins once the prompt is sent. */
  sendToChat(prompt: string, order: string, isOwn: boolean): void
}

const ACADEMY_SCAN_MS = 1000
const SIMULATED_SPEECH_MS = 2500

/** The three reports: what is written and said to each, and how they are put to work. */
export function createReport({ activeTab, reportItems, notify, noteOrder, isExecuted, sendToChat }: Neighbours) {
  const showReportDrawer = ref(false)
  const reportMode = ref<ReportMode>('deploy')

  const currentVersion = ref('1.3')
  const academyVersion = ref('2.1-AKADEMI')
  const libraryVersion = ref('1.0-KUTUPHANE')
  const isAcademyExecuted = ref(false)
  const isLibraryExecuted = ref(false)
  const promptDraft = keptDraft('deploy')
  const academyPromptDraft = keptDraft('academy')
  const libraryPromptDraft = keptDraft('library')

  const reports = {
    deploy: { version: currentVersion, isDone: isExecuted, draft: promptDraft },
    academy: { version: academyVersion, isDone: isAcademyExecuted, draft: academyPromptDraft },
    library: { version: libraryVersion, isDone: isLibraryExecuted, draft: libraryPromptDraft },
  }
  const report = computed(() => reports[reportMode.value])
  const isReportDone = computed(() => report.value.isDone.value)
  const currentDraft = computed({
    get: () => report.value.draft.value,
    set: (text) => void (report.value.draft.value = text),
  })

  /** Of the finds: courses and books have reports of their own. */
  const deployItems = computed(() => reportItems.filter(({ isAcademy, isLibrary }) => !isAcademy && !isLibrary))

  const areaModes: Record<string, ReportMode> = { 'edu-academy': 'academy', 'lib-library': 'library' }
  /** Other tabs leave the report at which one was. */
  const followTab = () => void (reportMode.value = areaModes[activeTab.value] ?? reportMode.value)

  function openDrawer(mode?: ReportMode) {
    if (mode) reportMode.value = mode
    else followTab()
    showReportDrawer.value = true
  }

  function closeDrawer() {
    showReportDrawer.value = false
    void stopMic()
  }

  const dictation = createDictation()
  let isStoppedByHand = false

  function toggleMic() {
    if (isExecuted.value) return
    if (dictation.isListening.value) return void stopMic()
    isStoppedByHand = false
    const example = reportTexts[reportMode.value].dictated
    dictation.start({
      heard: hearBehind(report.value.draft, example),
      ended: (words) => {
        if (words) notify('Sesli talimat başarıyla metne döküldü!')
        else if (!isStoppedByHand) notify(notUnderstood, true)
      },
      instead: { words: example, afterMs: SIMULATED_SPEECH_MS },
    })
  }

  function stopMic() {
    isStoppedByHand = true
    return dictation.stop()
  }

  /** When the owner has last asked for new finds. */
  const scanAskedAt = ref('')
  function noteScan(message: string) {
    scanAskedAt.value = timeOfDay()
    noteOrder(message, 'tarama')
  }

  function triggerScan() {
    if (activeTab.value === 'edu-academy') return scanAcademyRadar()
    if (activeTab.value === 'lib-library')
      return noteScan('📚 Kütüphane Taraması: 6 strateji kitabı ve zihin haritası doğrulandı.')
    if (isExecuted.value) return notify('Mevcut rapor icrada.')
    currentVersion.value = (Number(currentVersion.value) + 0.1).toFixed(1)
    noteScan(`Yeni kaynaklar tarandı: Rapor v${currentVersion.value} taslağına yükseltildi!`)
  }

  let academyScan: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(academyScan))

  function scanAcademyRadar() {
    noteScan('🔍 Periyodik Akademi Taraması: YouTube & Udemy taranıyor...')
    clearTimeout(academyScan)
    academyScan = setTimeout(() => {
      academyVersion.value = '2.2-AKADEMI'
      noteScan('🎓 Yüksek-Sinyalli Eğitimler Güncellendi!')
    }, ACADEMY_SCAN_MS)
  }

  async function startExecution() {
    const { version, isDone, draft } = report.value
    const mode = reportMode.value
    const texts = reportTexts[mode]
    await stopMic()
    if (isDone.value) return
    isDone.value = true
    const isOwn = draft.value !== ''
    const prompt = draft.value || texts.prompt(version.value)
    // Words that come late stand there alone.
    draft.value = ''
    localStore.remove(texts.draftKey)
    sendToChat(mode === 'deploy' ? prompt + chosenItems() : prompt, texts.executed, isOwn)
  }

  /** Nothing while all are chosen. */
  function chosenItems(): string {
    const chosen = deployItems.value.filter(({ checked }) => checked)
    if (chosen.length === deployItems.value.length) return ''
    const lines = chosen.map(({ tag, text }) => `- ${tag}: ${text}`)
    return `\n\nDevreye alınacak maddeler:\n${lines.join('\n') || '- Listeden madde seçilmedi.'}`
  }

  return {
    showReportDrawer,
    reportMode,
    currentVersion,
    academyVersion,
    libraryVersion,
    isExecuted,
    isReportDone,
    currentDraft,
    deployItems,
    followTab,
    openDrawer,
    closeDrawer,
    isRecording: dictation.isListening,
    toggleMic,
    stopMic,
    scanAskedAt,
    triggerScan,
    startExecution,
  }
}

/**
 * What is written stays on the device until the report is put to work. Words that are understood when the window is gone
 * stand behind what has been written in the next one.
 */
function keptDraft(mode: ReportMode): Ref<string> {
  const { draftKey } = reportTexts[mode]
  const stored = () => localStore.read(draftKey) ?? ''
  let text = stored()
  let isGone = false
  onScopeDispose(() => (isGone = true))
  return customRef((track, trigger) => ({
    get() {
      track()
      return isGone ? stored() : text
    },
    set(words) {
      text = words
      localStore.write(draftKey, words)
      trigger()
    },
  }))
}

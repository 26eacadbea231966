import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { createDictation } from '@/platform/dictation'
import { shortened } from '@/text/prompts/replyContext'
import type { Drafts } from '@/ui/fields/drafts'
import { kindOf, type CardKind, type RadarFeedCard, type RadarInstallationInfo } from './cards'
import { getCardGroupTitle } from './groupTitle'
import { hearBehind, notUnderstood } from './hearing'
import { promptAbout, promptToSeal } from './promptTexts'

interface Neighbours {
  notify(message: string, hasFailed?: boolean): void
  drafts: Drafts
  scopeLabel(): string
  /** Only one can listen at a time. */
  stopReportMic(): void
  /** Each screen may ask for a prompt about its book. */
  openBook(): RadarFeedCard | null
  synthesizeBookToMemory(book: RadarFeedCard): void
  saveInstallation(cardId: string, info: RadarInstallationInfo): void
  closeBooks(): void
  sendToChat(prompt: string, groupTitle: string, isOwn: boolean): void
}

const SIMULATED_SPEECH_MS = 2200
const moment = new Intl.DateTimeFormat('tr-TR', {
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  hour12: false,
})

/** A prompt about one card, dictated or typed, which then waits in the chat of the card's group. */
export function createVoicePrompt(neighbours: Neighbours) {
  const { drafts, notify } = neighbours
  const showCardVoiceModal = ref(false)
  const activeVoiceCard = shallowRef<RadarFeedCard | null>(null)
  const activeVoiceType = ref<CardKind | 'seal'>('radar')
  const activeVoiceGroupTitle = ref('')
  const activeVoicePrompt = ref('')
  const markInstalledOnSend = ref(true)
  /** Gives way to the first words that are said, as long as nobody has written into it. */
  let prepared = ''

  /** What the owner has written about this card waits for him until it is sent. */
  const place = () => `radar prompt ${activeVoiceType.value} ${activeVoiceCard.value?.id}`
  const written = drafts.field(place)
  let offered = ''
  watch(activeVoicePrompt, (words) => showCardVoiceModal.value && (written.value = words === offered ? '' : words), {
    flush: 'sync',
  })

  function openCardVoicePrompt(card: RadarFeedCard, type = kindOf(card)) {
    const title = getCardGroupTitle(card, type)
    open(card, type, title, promptAbout(card, type, title))
  }

  /** Without a book it is about all that is looked at. */
  function openSealVoicePrompt(book: RadarFeedCard | null = neighbours.openBook()) {
    if (!book) return open(null, 'radar', getCardGroupTitle(null), `${neighbours.scopeLabel()}: `)
    const title = getCardGroupTitle(book, 'library')
    open(book, 'seal', title, promptToSeal(book, title))
  }

  function open(card: RadarFeedCard | null, type: CardKind | 'seal', title: string, prompt: string) {
    activeVoiceCard.value = card
    activeVoiceType.value = type
    activeVoiceGroupTitle.value = title
    offered = prompt
    activeVoicePrompt.value = written.value || prompt
    markInstalledOnSend.value = true
    prepared = card && !written.value ? prompt : ''
    showCardVoiceModal.value = true
    neighbours.stopReportMic()
    startVoiceModalRecording()
  }

  const dictation = createDictation()
  const isVoiceRecording = dictation.isListening
  let isStoppedByHand = false

  /** What is understood late still belongs to the card about which it was said. */
  function spokenPrompt(about = place()) {
    const kept = drafts.field(() => about)
    const isOnScreen = () => showCardVoiceModal.value && about === place()
    return computed({
      get: () => (isOnScreen() ? activeVoicePrompt : kept).value,
      set: (words) => void ((isOnScreen() ? activeVoicePrompt : kept).value = words),
    })
  }

  function startVoiceModalRecording() {
    const example = exampleFor(activeVoiceCard.value)
    const spoken = spokenPrompt()
    const hear = hearBehind(spoken, example)
    isStoppedByHand = false
    dictation.start({
      isContinuous: true,
      heard: (words) => {
        if (prepared && spoken.value === prepared) spoken.value = prepared = ''
        hear(words)
        if (words && words === example) notify('Ses algılandı ve metne döküldü!')
      },
      ended: (words) => {
        if (!words && !isStoppedByHand) notify(notUnderstood, true)
      },
      instead: { words: example, afterMs: SIMULATED_SPEECH_MS },
    })
  }

  function exampleFor(card: RadarFeedCard | null) {
    const subject = card?.deconstructed?.patch || card?.headline
    const title = activeVoiceGroupTitle.value
    return subject
      ? `[${title}] ${subject} konusunu incele, kurulumunu gerçekleştir ve Tovin sistemine entegre et.`
      : ''
  }

  function stopVoiceModalRecording() {
    isStoppedByHand = true
    return dictation.stop()
  }

  const toggleVoiceModalRecording = () =>
    isVoiceRecording.value ? void stopVoiceModalRecording() : startVoiceModalRecording()

  const voiceRecordingTimer = ref(0)
  let seconds: ReturnType<typeof setInterval> | undefined
  const stopCounting = () => clearInterval(seconds)
  watch(isVoiceRecording, (isRecording) => {
    stopCounting()
    if (!isRecording) return
    voiceRecordingTimer.value = 0
    seconds = setInterval(() => voiceRecordingTimer.value++, 1000)
  })
  onScopeDispose(() => {
    stopCounting()
    // What is understood later waits with its card.
    showCardVoiceModal.value = false
  })

  function closeCardVoiceModal() {
    void stopVoiceModalRecording()
    showCardVoiceModal.value = false
    activeVoiceCard.value = null
  }

  async function submitVoicePromptAndSend() {
    const card = activeVoiceCard.value
    await stopVoiceModalRecording()
    if (!showCardVoiceModal.value || card !== activeVoiceCard.value) return
    const title = activeVoiceGroupTitle.value
    const prompt = activeVoicePrompt.value.trim() || `${title} için kurulum ve devreye alma talimatı.`
    const isOwn = written.value !== ''
    written.value = ''
    if (card && (markInstalledOnSend.value || activeVoiceType.value === 'seal')) install(card, title, prompt)
    closeCardVoiceModal()
    neighbours.closeBooks()
    neighbours.sendToChat(prompt, title, isOwn)
  }

  function install(card: RadarFeedCard, chatTitle: string, prompt: string) {
    if (card.isLibrary) neighbours.synthesizeBookToMemory(card)
    else if (card.isAcademy)
      Object.assign(card, {
        academyStatus: 'completed',
        studyProgress: 100,
        currentLesson: 'Yetenekler sisteme kuruldu ve mühürlendi.',
      })
    else Object.assign(card, { singleExecuted: true, singleNote: 'Kurulum yapıldı & devreye alındı.', inReport: true })
    const date = moment.format(new Date())
    card.installationInfo = { installed: true, date, chatTitle, note: shortened(prompt, 75), isOnlyAsked: true }
    neighbours.saveInstallation(card.id, card.installationInfo)
  }

  return {
    showCardVoiceModal,
    activeVoiceCard,
    activeVoiceType,
    activeVoiceGroupTitle,
    activeVoicePrompt,
    markInstalledOnSend,
    isVoiceRecording,
    voiceRecordingTimer,
    openCardVoicePrompt,
    openSealVoicePrompt,
    toggleVoiceModalRecording,
    closeCardVoiceModal,
    submitVoicePromptAndSend,
  }
}

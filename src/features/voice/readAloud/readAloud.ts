import { watch } from 'vue'
import { createTellingInOneTab } from '@/platform/inOneTab'
import { localStore } from '@/platform/storage'
import { isAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Voice } from '../contract'
import { autoKey, speedKey } from './settings'
import { stripMarkdownForTts } from './speakableText'

const speeds = [1, 1.25, 1.5]
const begunKey = 'tovin_tts_begun'
const NEW_ANSWER_AFTER_MS = 200
const OUT_OF_SIGHT_AFTER_MS = 1500

/** Reads answers aloud, one at a time. */
export function createReadAloud(
  workspace: Pick<Workspace, 'conversations' | 'screens' | 'server' | 'toast' | 'users' | 'voice'>,
) {
  const inOneTab = createTellingInOneTab()
  const { ttsPlayingMsgId, ttsLoadingMsgId, ttsConversationId, isReadingHere } = workspace.voice
  const { ttsPaused, ttsSpeed, autoTtsEnabled } = workspace.voice
  const { isAppSessionLocked } = workspace.users
  const say = (message: string, icon = '⚠️') => workspace.toast.showGuideToast(message, 'Sesli Yanıt (TTS)', icon)
  let player: HTMLAudioElement | null = null
  /** What comes for an earlier reading is not heard any more. */
  let lastReading = 0
  let textBeingRead = ''
  // Another tab reads now, maybe from another conversation: both would be heard at once.
  addEventListener('storage', ({ key }) => key === begunKey && stopTtsPlayback())

  async function toggleSpeakMessage({ id, text }: ChatMessage) {
    if (!text) return
    const isBeingRead = isReadingHere.value && ttsPlayingMsgId.value === id
    stopTtsPlayback()
    if (isBeingRead) return
    const words = stripMarkdownForTts(text)
    if (!words) return say('Seslendirilecek metin bulunamadı.')
    const reading = ++lastReading
    localStore.write(begunKey, String(Date.now()))
    ttsLoadingMsgId.value = id
    ttsConversationId.value = workspace.conversations.activeConversationId.value
    textBeingRead = text
    // With the first press this code is still on its way.
    followCard(workspace.conversations.messages.value)
    const { ok, status, body, detail } = await workspace.server.post<{ audio_url?: string }>('/api/voice/tts', {
      text: words,
      voice: 'tr-TR-EmelNeural',
      rate: '+4%',
    })
    if (reading !== lastReading) return
    if (ok && body?.audio_url) return play(body.audio_url, reading)
    stopTtsPlayback()
    if (ok) say('Ses URL bulunamadı.')
    else say(status ? detail || 'TTS ses üretilemedi.' : 'Seslendirme başlatılamadı.')
  }

  async function readNewAnswer(card: ChatMessage) {
    const { activeConversationId, currentIdOf } = workspace.conversations
    const conversationId = activeConversationId.value ?? ''
    // The new one is read instead, here or in another tab.
    if (ttsPlayingMsgId.value !== card.id) stopTtsPlayback()
    // Only where the answer is in sight is there a way to stop it: such a tab comes first.
    const isInSight = workspace.screens.isChatInSight()
    await new Promise((resolve) => setTimeout(resolve, isInSight ? NEW_ANSWER_AFTER_MS : OUT_OF_SIGHT_AFTER_MS))
    // By now he may have switched it off, gone elsewhere, or begun to listen.
    const isStillThere = activeConversationId.value === currentIdOf(conversationId)
    if (!autoTtsEnabled.value || !isStillThere || ttsLoadingMsgId.value || ttsPlayingMsgId.value) return
    const finishedAt = workspace.server.deviceTime(Date.parse(card.finished_at_iso!) / 1000)
    await inOneTab(`aloud ${card.finished_at_iso}`, finishedAt, () => void toggleSpeakMessage(card))
  }

  async function play(address: string, reading: number) {
    const isCurrent = () => reading === lastReading
    const audio = new Audio(address)
    player = audio
    audio.playbackRate = ttsSpeed.value
    audio.onended = audio.onerror = () => isCurrent() && forget()
    ttsPlayingMsgId.value = ttsLoadingMsgId.value
    ttsLoadingMsgId.value = null
    // The microphone would hear it, too: it waits for a press.
    ttsPaused.value = isAppSessionLocked.value || workspace.voice.isVoiceRecording.value
    if (ttsPaused.value) return
    try {
      await audio.play()
    } catch (error) {
      if (!isCurrent()) return
      stopTtsPlayback()
      say((error as Error).message || 'Seslendirme başlatılamadı.')
    }
  }

  function forget() {
    player = null
    ttsPlayingMsgId.value = ttsLoadingMsgId.value = null
    ttsPaused.value = false
  }

  function stopTtsPlayback() {
    lastReading++
    if (player) {
      player.pause()
      player.currentTime = 0
    }
    forget()
  }

  function togglePauseTts() {
    if (!player) return
    ttsPaused.value = !player.paused
    if (ttsPaused.value) player.pause()
    else void player.play().catch(() => {})
  }

  /** There, anybody would hear it, and nobody could end it. */
  watch(isAppSessionLocked, (isLocked) => isLocked && !ttsPaused.value && togglePauseTts(), { flush: 'sync' })

  function cycleTtsSpeed() {
    ttsSpeed.value = speeds[speeds.indexOf(ttsSpeed.value) + 1] ?? 1
    localStore.write(speedKey, String(ttsSpeed.value))
    if (player) player.playbackRate = ttsSpeed.value
  }

  function toggleAutoTts() {
    autoTtsEnabled.value = !autoTtsEnabled.value
    localStore.write(autoKey, autoTtsEnabled.value ? '1' : '0')
    say(
      autoTtsEnabled.value
        ? 'Otomatik Seslendirme açıldı: Yeni gelen Tovin yanıtları otomatik olarak sesli okunacak.'
        : 'Otomatik Seslendirme kapatıldı: Yanıtların altındaki "🔊 Yanıtı Dinle" butonuyla istediğiniz yanıtı dinleyebilirsiniz.',
      autoTtsEnabled.value ? '🔊' : '🔇',
    )
  }

  /**
   * A complete answer is soon loaded as the server has stored it, and has another id from then on. It may have grown
   * since somebody began to listen.
   */
  function followCard(cards: readonly ChatMessage[]) {
    const cell = ttsPlayingMsgId.value ? ttsPlayingMsgId : ttsLoadingMsgId
    if (!cell.value || !isReadingHere.value || cards.some(({ id }) => id === cell.value)) return
    const card = cards.findLast((one) => isAnswer(one) && one.text.startsWith(textBeingRead))
    if (card) cell.value = card.id
  }

  watch(workspace.conversations.messages, followCard)

  return {
    toggleSpeakMessage,
    readNewAnswer,
    togglePauseTts,
    stopTtsPlayback,
    cycleTtsSpeed,
    toggleAutoTts,
  } satisfies Partial<Voice>
}

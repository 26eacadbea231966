import type { Audio } from './audio'

/** Notices that come together sound once. */
const QUIET_MS = 650
const VIBRATION = [100, 50, 150]
const SILENCE = 0.0001
const ATTACK_SEC = 0.015

/** Two tones that rise: in hertz and seconds. */
const tones = [
  { pitch: 587.33, from: 0, lasts: 0.18, loudness: 0.28 },
  { pitch: 880, from: 0.14, lasts: 0.34, loudness: 0.32 },
]

/** The sound of a notice, made in the page: there is no file that could be missing. */
export function createChime(awake: Audio['awake']) {
  let playedAt = 0

  async function play() {
    if (Date.now() - playedAt < QUIET_MS) return
    playedAt = Date.now()
    try {
      navigator.vibrate?.(VIBRATION)
      const output = awake()
      const askedAt = Date.now()
      await output?.resume()
      // Where nobody has pressed anything yet, all notices until then would sound together at the first press.
      if (output && Date.now() - askedAt < QUIET_MS) for (const tone of tones) sound(output, tone)
    } catch (error) {
      console.warn('[TovinAudioChime] Play error:', error)
    }
  }

  return play
}

function sound(output: AudioContext, { pitch, from, lasts, loudness }: (typeof tones)[number]) {
  const start = output.currentTime + from
  const volume = output.createGain()
  volume.gain.setValueAtTime(SILENCE, start)
  volume.gain.exponentialRampToValueAtTime(loudness, start + ATTACK_SEC)
  volume.gain.exponentialRampToValueAtTime(SILENCE, start + lasts)
  const tone = output.createOscillator()
  tone.type = 'sine'
  tone.frequency.value = pitch
  tone.connect(volume).connect(output.destination)
  tone.start(start)
  tone.stop(start + lasts + 0.02)
}

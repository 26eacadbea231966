export type GameSound = 'correct' | 'wrong' | 'stage2' | 'mastered'

const notes: Record<GameSound, number[]> = {
  mastered: [523.25, 659.25, 783.99, 987.77, 1046.5],
  stage2: [523.25, 659.25, 783.99, 1046.5],
  correct: [587.33, 880],
  wrong: [293.66, 220],
}

let sfxAudioCtx: AudioContext | undefined

/** Plays a short run of notes; silently nothing where there is no sound. */
export function playNotes(sound: GameSound) {
  try {
    sfxAudioCtx ??= new AudioContext()
    if (sfxAudioCtx.state === 'suspended') void sfxAudioCtx.resume()
    for (const [place, frequency] of notes[sound].entries())
      playNote(sfxAudioCtx, frequency, sfxAudioCtx.currentTime + place * 0.085, sound === 'wrong' ? 'triangle' : 'sine')
  } catch {
    // The game goes on without sounds.
  }
}

function playNote(audio: AudioContext, frequency: number, start: number, type: OscillatorType) {
  const tone = audio.createOscillator()
  const volume = audio.createGain()
  tone.type = type
  tone.frequency.value = frequency
  volume.gain.setValueAtTime(0.08, start)
  volume.gain.exponentialRampToValueAtTime(0.001, start + 0.22)
  tone.connect(volume).connect(audio.destination)
  tone.start(start)
  tone.stop(start + 0.24)
}

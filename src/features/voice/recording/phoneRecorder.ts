import { shell } from '@/platform/shell'
import { barHeight, type Recorder } from './recorder'
import { base64ToWavBlob } from './wav'

const BARS = 12
const SHORTEST_TEXT = 64
/** Below this the room is quiet. */
const AUDIBLE = 8

/** Lets the Android shell record; null when it cannot. */
export function recordOnPhone(): Recorder | null {
  if (!shell.call('startNativeVoiceRecord', [])) return null
  return {
    measure() {
      const peak = Number(shell.call('getNativeVoiceAmplitude', [])) || 0
      const time = Date.now() / 90
      // The phone tells one level only; the bars dance around it.
      const wave = (index: number) => 0.55 + 0.45 * Math.abs(Math.sin(time + 0.55 * index))
      const lift = peak > AUDIBLE ? 2 : 0
      return { peak, bars: Array.from({ length: BARS }, (_, index) => barHeight((peak / 255) * wave(index), lift)) }
    },
    setPaused: (isPaused) => void shell.run('pauseNativeVoiceRecord', [isPaused]),
    finish: () => ({
      sound: shell.offers('stopNativeVoiceRecordBase64')
        ? read(shell.call('stopNativeVoiceRecordBase64', []) ?? '')
        : null,
      hint: Promise.resolve(''),
    }),
    drop: () => void shell.run('cancelNativeVoiceRecord', []),
  }
}

function read(text: string): Blob {
  try {
    return text.length > SHORTEST_TEXT ? base64ToWavBlob(text) : new Blob()
  } catch {
    return new Blob()
  }
}

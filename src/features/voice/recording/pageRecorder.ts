import { barHeight, type Recorder } from './recorder'
import { listenAlong } from './speechHint'
import { encodeMonoWavFromFloat32 } from './wav'

const BUFFER_SIZE = 4096
const FFT_SIZE = 64
/** The lowest frequencies say nothing about a voice. */
const HEARD_BINS = [1, 13] as const

export const canRecordInPage = () => Boolean(navigator.mediaDevices?.getUserMedia)

/**
 * Records from the browser's microphone. Waits for the owner's permission, and fails without it. `lost` runs when the
 * microphone goes by itself, as that of a headset does.
 */
export async function recordInPage(lost: () => void): Promise<Recorder> {
  const stream = await openMicrophone()
  for (const track of stream.getTracks()) track.onended = lost
  const exits = [() => stream.getTracks().forEach((track) => track.stop())]
  try {
    return listen(stream, exits)
  } catch (error) {
    leave(exits)
    throw error
  }
}

async function openMicrophone(): Promise<MediaStream> {
  const { mediaDevices } = navigator
  const cleaned = { echoCancellation: true, noiseSuppression: true, autoGainControl: true }
  try {
    return await mediaDevices.getUserMedia({ audio: cleaned })
  } catch {
    return mediaDevices.getUserMedia({ audio: true })
  }
}

function listen(stream: MediaStream, exits: (() => void)[]): Recorder {
  const graph = new AudioContext()
  exits.push(() => void graph.close())
  // One that is created long after the owner's tap may begin asleep.
  void graph.resume()
  const source = graph.createMediaStreamSource(stream)
  const analyser = Object.assign(graph.createAnalyser(), { fftSize: FFT_SIZE })
  // Old web views have no other way to the samples.
  const processor = graph.createScriptProcessor(BUFFER_SIZE, 1, 1)
  const chunks: Float32Array[] = []
  let isPaused = false

  processor.onaudioprocess = ({ inputBuffer }) => {
    if (!isPaused) chunks.push(inputBuffer.getChannelData(0).slice())
  }
  exits.push(() => {
    processor.onaudioprocess = null
    processor.disconnect()
    source.disconnect()
  })
  source.connect(analyser)
  source.connect(processor)
  // It writes nothing, so nothing is heard, but without a destination it would not run.
  processor.connect(graph.destination)
  const words = listenAlong()
  words.listen()
  const bins = new Uint8Array(analyser.frequencyBinCount)

  return {
    measure() {
      analyser.getByteFrequencyData(bins)
      const heard = Array.from(bins.subarray(...HEARD_BINS))
      return { peak: Math.max(...heard), bars: heard.map((bin) => barHeight(bin / 255)) }
    },
    setPaused(value) {
      isPaused = value
      if (isPaused) words.stop()
      else words.listen()
    },
    finish() {
      leave(exits)
      const rate = graph.sampleRate || 44100
      return { sound: chunks.length ? encodeMonoWavFromFloat32(chunks, rate) : null, hint: words.finish() }
    },
    drop() {
      leave(exits)
      words.stop()
    },
  }
}

/** In the order of the signal: what hears first, stops last. One that fails keeps no other open. */
function leave(exits: (() => void)[]) {
  for (const exit of exits.splice(0).toReversed()) {
    try {
      exit()
    } catch {
      // It was closed already.
    }
  }
}

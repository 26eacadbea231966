const HEADER_SIZE = 44
const type = 'audio/wav'

/** Mono, 16 bit. What was recorded faster than the target rate comes down to it; anything else keeps its own rate. */
export function encodeMonoWavFromFloat32(chunks: Float32Array[], inputSampleRate: number, targetSampleRate = 16000) {
  const samples = joined(chunks)
  return inputSampleRate > targetSampleRate
    ? wavFile(averaged(samples, inputSampleRate / targetSampleRate), targetSampleRate)
    : wavFile(samples, inputSampleRate)
}

function joined(chunks: Float32Array[]): Float32Array {
  const samples = new Float32Array(chunks.reduce((length, chunk) => length + chunk.length, 0))
  let end = 0
  for (const chunk of chunks) {
    samples.set(chunk, end)
    end += chunk.length
  }
  return samples
}

/** Each new sample is the mean of those that it stands for, which keeps high tones from turning into noise. */
function averaged(samples: Float32Array, ratio: number): Float32Array {
  const means = new Float32Array(Math.round(samples.length / ratio))
  for (let index = 0; index < means.length; index++) {
    const from = Math.floor(index * ratio)
    const to = Math.min(samples.length, Math.floor((index + 1) * ratio))
    let sum = 0
    for (let at = from; at < to; at++) sum += samples[at]!
    means[index] = sum / (to - from)
  }
  return means
}

function wavFile(samples: Float32Array, rate: number): Blob {
  const size = samples.length * 2
  const file = new DataView(new ArrayBuffer(HEADER_SIZE + size))
  const write = (at: number, text: string) =>
    [...text].forEach((sign, index) => file.setUint8(at + index, sign.charCodeAt(0)))
  write(0, 'RIFF')
  file.setUint32(4, 36 + size, true)
  write(8, 'WAVEfmt ')
  file.setUint32(16, 16, true)
  file.setUint16(20, 1, true) // PCM
  file.setUint16(22, 1, true) // one channel
  file.setUint32(24, rate, true)
  file.setUint32(28, rate * 2, true)
  file.setUint16(32, 2, true)
  file.setUint16(34, 16, true)
  write(36, 'data')
  file.setUint32(40, size, true)
  samples.forEach((sample, index) => {
    const level = Math.max(-1, Math.min(1, sample))
    file.setInt16(HEADER_SIZE + index * 2, level * (level < 0 ? 0x8000 : 0x7fff), true)
  })
  return new Blob([file.buffer as ArrayBuffer], { type })
}

/** The phone hands its recording over as text. */
export const base64ToWavBlob = (text: string) =>
  new Blob([Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0))], { type })

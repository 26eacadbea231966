const sampleRate = 16000
const headerSize = 44

/** How long a recording lasts; null when it is not what the page promises: 16-bit PCM, mono, 16 kHz. */
export function secondsOf(wav: Buffer): number | null {
  const isSound =
    wav.length > headerSize &&
    wav.toString('latin1', 0, 4) === 'RIFF' &&
    wav.toString('latin1', 8, 16) === 'WAVEfmt ' &&
    wav.readUInt16LE(20) === 1 &&
    wav.readUInt16LE(22) === 1 &&
    wav.readUInt32LE(24) === sampleRate &&
    wav.readUInt16LE(34) === 16
  return isSound ? (wav.length - headerSize) / 2 / sampleRate : null
}

/** The longest hum so far: each shorter one is its beginning, and nobody keeps the server busy by asking for many. */
let longest = Buffer.alloc(0)

/** A soft tone that rises and falls, one breath for each word. */
function samplesOf(count: number): Buffer {
  if (longest.length < count * 2) {
    longest = Buffer.alloc(count * 2)
    for (let at = 0; at < count; at++) {
      const time = at / sampleRate
      const breath = Math.sin(Math.PI * ((time * 3) % 1)) ** 2
      const tone = Math.sin(2 * Math.PI * 180 * time) + 0.4 * Math.sin(2 * Math.PI * 360 * time)
      longest.writeInt16LE(Math.round(6000 * breath * tone), at * 2)
    }
  }
  return longest.subarray(0, count * 2)
}

/** A voice without words. */
export function hum(seconds: number): Buffer {
  const samples = samplesOf(Math.round(seconds * sampleRate))
  const head = Buffer.alloc(headerSize)
  head.write('RIFF', 0, 'latin1')
  head.writeUInt32LE(headerSize + samples.length - 8, 4)
  head.write('WAVEfmt ', 8, 'latin1')
  head.writeUInt32LE(16, 16)
  head.writeUInt16LE(1, 20)
  head.writeUInt16LE(1, 22)
  head.writeUInt32LE(sampleRate, 24)
  head.writeUInt32LE(sampleRate * 2, 28)
  head.writeUInt16LE(2, 32)
  head.writeUInt16LE(16, 34)
  head.write('data', 36, 'latin1')
  head.writeUInt32LE(samples.length, 40)
  return Buffer.concat([head, samples])
}

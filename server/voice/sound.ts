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

/** A voice without words: a soft hum that rises and falls, one breath for each word. */
export function hum(seconds: number): Buffer {
  const count = Math.round(seconds * sampleRate)
  const wav = Buffer.alloc(headerSize + count * 2)
  wav.write('RIFF', 0, 'latin1')
  wav.writeUInt32LE(wav.length - 8, 4)
  wav.write('WAVEfmt ', 8, 'latin1')
  wav.writeUInt32LE(16, 16)
  wav.writeUInt16LE(1, 20)
  wav.writeUInt16LE(1, 22)
  wav.writeUInt32LE(sampleRate, 24)
  wav.writeUInt32LE(sampleRate * 2, 28)
  wav.writeUInt16LE(2, 32)
  wav.writeUInt16LE(16, 34)
  wav.write('data', 36, 'latin1')
  wav.writeUInt32LE(count * 2, 40)
  for (let at = 0; at < count; at++) {
    const time = at / sampleRate
    const breath = Math.sin(Math.PI * ((time * 3) % 1)) ** 2
    const tone = Math.sin(2 * Math.PI * 180 * time) + 0.4 * Math.sin(2 * Math.PI * 360 * time)
    wav.writeInt16LE(Math.round(6000 * breath * tone), headerSize + at * 2)
  }
  return wav
}

import { describe, expect, it } from 'vitest'
import { base64ToWavBlob, encodeMonoWavFromFloat32 } from './wav'

const read = async (file: Blob) => new DataView(await file.arrayBuffer())
const samplesOf = (file: DataView) =>
  Array.from({ length: (file.byteLength - 44) / 2 }, (_, index) => file.getInt16(44 + index * 2, true))

describe('the sound file of a recording', () => {
  it('carries the header that the server expects', async () => {
    const file = await read(encodeMonoWavFromFloat32([new Float32Array(4800)], 48000))
    const text = (from: number, to: number) => String.fromCharCode(...new Uint8Array(file.buffer.slice(from, to)))
    expect([text(0, 4), text(8, 16), text(36, 40)]).toEqual(['RIFF', 'WAVEfmt ', 'data'])
    expect(file.byteLength).toBe(3244)
    expect([file.getUint32(4, true), file.getUint32(16, true), file.getUint32(40, true)]).toEqual([3236, 16, 3200])
    expect([20, 22, 32, 34].map((at) => file.getUint16(at, true))).toEqual([1, 1, 2, 16])
    expect([file.getUint32(24, true), file.getUint32(28, true)]).toEqual([16000, 32000])
  })

  it('joins the blocks and takes the mean of the samples that fall together', async () => {
    const blocks = [Float32Array.of(0.1, 0.2, 0.3, -0.5), Float32Array.of(-0.5, -0.5)]
    const [one, two, ...more] = samplesOf(await read(encodeMonoWavFromFloat32(blocks, 48000)))
    expect(one).toBeCloseTo(0.2 * 32767, -1)
    expect(two).toBe(-16384)
    expect(more).toEqual([])
    expect(samplesOf(await read(encodeMonoWavFromFloat32([new Float32Array(44100).fill(1)], 44100)))).toEqual(
      Array(16000).fill(32767),
    )
  })

  it('never raises the rate, and keeps what is too loud or broken within bounds', async () => {
    const file = await read(encodeMonoWavFromFloat32([Float32Array.of(1, -1, 0.5, 2, NaN)], 8000))
    expect(file.getUint32(24, true)).toBe(8000)
    expect(samplesOf(file)).toEqual([32767, -32768, 16383, 32767, 0])
  })

  it('comes from the phone as text', async () => {
    expect(await base64ToWavBlob('UklGRg==').text()).toBe('RIFF')
  })
})

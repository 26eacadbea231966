export interface Level {
  /** From 0 to 255. */
  peak: number
  /** Heights of the twelve bars, in pixels. */
  bars: number[]
}

export interface Recorded {
  /** A WAV file; null when there was nothing to write into it. */
  sound: Blob | null
  /** What the browser made of it, if it tries. Its last words may take a moment. */
  hint: Promise<string>
}

/** A recording under way: the phone's or the page's. However it ends, the microphone is free afterwards. */
export interface Recorder {
  measure(): Level
  setPaused(isPaused: boolean): void
  /** The sound is there at once: the page may end in the next moment. */
  finish(): Recorded
  drop(): void
}

const LOWEST = 4
const HIGHEST = 22

/** The height of a bar at a level between 0 and 1. */
export const barHeight = (level: number, lift = 0) =>
  Math.max(LOWEST, Math.min(HIGHEST, Math.round(level * HIGHEST + lift)))

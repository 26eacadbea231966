/*
 * Maps the state of a task, a dependency or a department's progress to the classes that colour it.
 * The class names are written out whole, as Tailwind finds them by searching the source for
 * complete names.
 */
import { type FactoryLine, getDepTone, progressTone, type StatusTone } from '@/text/factory/line'

/** A small sign that names a task, in the colour of its state. */
export const badgeOf: Record<StatusTone, string> = {
  done: 'bg-done/14 text-done',
  running: 'animate-pulse bg-cyan-400/14 text-cyan-300',
  waiting: 'bg-wait/14 text-wait',
  idle: 'bg-white/6 text-ink-soft',
}

/**
 * Here the waiting state pulses, while among the badges it is the running one.
 */
export const circleOf: Record<StatusTone, string> = {
  done: 'bg-done/16 text-done',
  running: 'bg-cyan-400/16 text-cyan-300',
  waiting: 'animate-pulse bg-wait/16 text-wait',
  idle: 'bg-white/8 text-ink-soft',
}

/**
 * A code for which there is no tone gets a look fainter than idle.
 */
export function getDepBadgeClass(line: FactoryLine, code: string): string {
  const tone = getDepTone(line, code)
  return tone ? badgeOf[tone] : 'bg-white/4 text-ink-faint'
}

const progressColors = {
  high: { text: 'text-done', bar: 'bg-done' },
  middle: { text: 'text-cyan-300', bar: 'bg-cyan-400' },
  low: { text: 'text-wait', bar: 'bg-wait' },
}
/**
 * Gives the text and the bar colour together, so that a number and its bar match.
 */
export const getDeptColor = (percent: number) => progressColors[progressTone(percent)]

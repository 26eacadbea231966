const IN_USE_MS = 60_000

/**
 * Tells whether somebody has pressed something within the last minute. Ticks, choices and what was opened a moment ago
 * are lost when the page is loaded anew, and nothing else tells of them.
 */
export function watchPresses(): () => boolean {
  let pressedAt = -Infinity
  for (const press of ['pointerdown', 'keydown'])
    addEventListener(press, () => (pressedAt = Date.now()), { capture: true, passive: true })
  return () => Date.now() - pressedAt < IN_USE_MS
}

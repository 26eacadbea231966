/** Minutes and seconds, as a clock shows them. */
export function formatVoiceTimer(sec: unknown): string {
  const seconds = Math.max(0, Math.floor(Number(sec) || 0))
  return [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':')
}

import { expect, it, vi } from 'vitest'
import { computed } from 'vue'

it('begins anew for what was shown before midnight', async () => {
  vi.useFakeTimers({ now: new Date(2026, 0, 6, 23, 59, 30) })
  const { formatPromptTime } = await import('@/text/times')
  const shown = computed(() => formatPromptTime('2026-01-06T14:05:00'))
  expect(shown.value).toBe('14:05')
  vi.advanceTimersByTime(60_000)
  expect(shown.value).toBe('6 Oca 14:05')
  vi.useRealTimers()
})

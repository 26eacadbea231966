import { createApp, type Component } from 'vue'
import { guideKeyboard } from '@/ui/keys/keyboardFocus'

/** The designs draw their own tabs. The arrows go from one to the next, as a screen reader tells it. */
function stepTabs(event: KeyboardEvent) {
  const by = { ArrowLeft: -1, ArrowRight: 1 }[event.key]
  const tab = event.target instanceof Element && event.target.closest<HTMLElement>('[role="tab"]')
  if (!by || !tab) return
  event.preventDefault()
  const tabs = [...(tab.closest('[role="tablist"]')?.querySelectorAll<HTMLElement>('[role="tab"]') ?? [])]
  const next = tabs.at((tabs.indexOf(tab) + by) % tabs.length)
  next?.focus()
  next?.click()
}

export function showDesign(design: Component, place = '#app') {
  guideKeyboard()
  document.addEventListener('keydown', stepTabs)
  createApp(design).mount(place)
}

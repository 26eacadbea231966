// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { createApp, h } from 'vue'
import WebLink from './WebLink.vue'

it.each([
  ['https://orsa.example/yelken', 'https://orsa.example/yelken'],
  ['/api/uploads/a.png', `${location.origin}/api/uploads/a.png`],
  ['javascript:alert(1)', undefined],
  [' JavaScript:alert(1)', undefined],
  ['data:text/html,x', undefined],
  ['orsa/yelken', undefined],
  [undefined, undefined],
])('leads from %s to %s', (to, href) => {
  const root = document.createElement('div')
  createApp(() => h(WebLink, { to }, () => 'Yelken')).mount(root)
  const link = root.querySelector('a')
  expect([root.textContent, link?.href]).toEqual([expect.stringContaining('Yelken'), href])
  if (link) expect(link.rel).toBe('noopener noreferrer')
})

import { expect, it } from 'vitest'
import { getInitialDmsFilesCatalog } from '../seed/documents'
import { differencesOf } from './differences'
import { getDocPreviewUrl } from './previewAddress'

const version = (content: string) => ({ version: '', author: '', date: '', isCurrent: true, summary: '', content })

it.each([
  ['a\nb\nc', 'a\nB\nc\nd', 2, 1],
  ['a', 'a', 0, 0],
  ['', 'a\n\nb', 3, 0],
])('counts the lines between %j and %j', (first, shown, added, removed) => {
  expect(differencesOf(version(first), version(shown))).toMatchObject({ added, removed })
})

it('shows the real lines of a document', () => {
  const [document] = getInitialDmsFilesCatalog()
  const { lines } = differencesOf(document!.versions!.at(-1)!, document!.versions![0]!)
  expect(lines).toContainEqual({ kind: 'added', text: '- Toptan sipariş eşiği: 250 €' })
  expect(lines).toContainEqual({ kind: 'removed', text: '- Toptan sipariş' })
})

it.each([
  [{ name: 'docs/FLOORPLAN.html' }, '/api/projects/tovin/preview/docs/FLOORPLAN.html'],
  [{ name: '../../auth/x?a=1#b c.html' }, '/api/projects/tovin/preview/auth/x%3Fa%3D1%23b%20c.html'],
  [{ name: '' }, '/api/projects/tovin/preview/docs/FLOORPLAN.html'],
  [{ name: 'x', previewUrl: 'https://plan.example/x' }, 'https://plan.example/x'],
  [{ name: 'x', previewUrl: 'javascript:alert(1)' }, undefined],
])('finds the page of %j', (document, address) => {
  expect(getDocPreviewUrl(document, 'tovin')).toBe(address)
})

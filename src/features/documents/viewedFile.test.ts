// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import type { FileViewReply } from '@/wire/documents'
import { isEmpty } from './words'
import { frameOf, iconOf, kindOf, mediaAddress, pagesOf, viewedFile } from './viewedFile'

const file = (path: string, reply: FileViewReply = {}) => viewedFile(path, undefined, { path, ...reply })

it.each<[string, FileViewReply, string, string]>([
  ['/a/notlar.md', {}, 'markdown', '📄'],
  ['/a/butce.xlsx', {}, 'markdown', '📄'],
  ['/a/FILM.MP4', {}, 'video', '🎬'],
  ['/a/kayit.opus', {}, 'audio', '🎵'],
  ['/a/rapor.PDF', {}, 'pdf', '📕'],
  ['/a/sunum.pdf', { is_presentation: true }, 'presentation', '📊'],
  ['/a/sayfa.htm', {}, 'html', '🌐'],
  ['/a/7f3', { filename: 'rapor.pdf' }, 'pdf', '📕'],
  ['/a/7f3', { is_html: true }, 'html', '🌐'],
])('shows %s %o as %s', (path, reply, kind, icon) => {
  expect([kindOf(file(path, reply)), iconOf(file(path, reply))]).toEqual([kind, icon])
})

it.each<[string, FileViewReply, boolean]>([
  ['/a/not.txt', { content: '```txt\n\n```' }, true],
  ['/a/sunum.pptx', { is_presentation: true }, true],
  ['/a/sayfa.html', { size: 0 }, true],
  ['/a/sayfa.html', { size: 0, static_url: '/designs/pano.html' }, false],
  ['/a/rapor.pdf', { size: 9 }, false],
])('knows whether there is nothing to see in %s %o: %s', (path, reply, expected) => {
  expect(isEmpty(file(path, reply))).toBe(expected)
})

it.each([
  ['/root/projects/app/readme.md', 'projects/app/readme.md'],
  ['/root/tovin/docs/a.md', 'docs/a.md'],
  ['/root/.gemini/a/b/c/brain/42/plan.md', 'plan.md'],
  ['/srv/root/tovin/a.md', '/srv/root/tovin/a.md'],
])('writes %s as %s', (path, short) => expect(file(path).displayPath).toBe(short))

it('finds pages and media where the server names none', () => {
  expect(pagesOf(file('/a/b c.pdf'))).toEqual([{ image_url: '/api/pdf-page-image?path=%2Fa%2Fb%20c.pdf&page=1' }])
  expect(mediaAddress(file('/a/b.mp4'))).toBe('/api/file-download?path=%2Fa%2Fb.mp4')
  expect(mediaAddress(file('/a/b.mp4', { download_url: '/api/x' }))).toBe('/api/x')
})

const page = `${location.origin}/api/sayfa`
it.each([
  ['/api/sayfa', { src: page }, false],
  ['/designs/pano.html', { src: `${location.origin}/designs/pano.html` }, true],
  ['/designs/../api/sayfa', { src: page }, false],
  ['//baska.example/designs/pano.html', { srcdoc: '<p>' }, false],
  ['https://baska.example/', { srcdoc: '<p>' }, false],
  ['', { srcdoc: '<p>' }, false],
])('frames %j as a stranger, unless it is a page of ours', (static_url, shown, isTrusted) => {
  const frame = frameOf(file('/a.html', { static_url, content: '<p>' }))
  expect(frame).toMatchObject(shown)
  expect(frame.sandbox.includes('allow-same-origin')).toBe(isTrusted)
  expect(frame.sandbox).toContain('allow-scripts')

  // The bridge stands in every frame there.
  vi.stubGlobal('TovinUpdater', {})
  expect(frameOf(file('/a.html', { static_url, content: '<p>' })).sandbox.includes('allow-scripts')).toBe(isTrusted)
  vi.unstubAllGlobals()
})

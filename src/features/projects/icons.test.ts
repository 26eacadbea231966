import { expect, it } from 'vitest'
import { displayLines, getProjectDisplayIcon, getProjectEmoji, getProjectLogoUrl } from './icons'
import { folderOf } from './creationCells'
import { folderNameFor } from './naming'
import { offersInList, offersInMenu } from './offers'

it.each([
  ['Tovin', 'Tovin', ''],
  ['Tovin.Qelfora', 'Tovin.', 'Qelfora'],
  ['Pendro Fırın', 'Pendro', 'Fırın'],
  ['HalcovaLabs', 'Halcova', 'Labs'],
  ['KuloTerin', 'KuloTerin', ''],
  ['İşletmeRehberi', 'İşletme', 'Rehberi'],
  [undefined, 'Tovin', ''],
])('breaks the name %s into two lines', (name, line1, line2) => {
  expect(displayLines(name)).toMatchObject({ line1, line2 })
})

it.each([
  [null, '/project-icons/tovin.png'],
  [{ id: 'holvet-lab', name: '', icon: '🧪' }, '/project-icons/holvet.png'],
  [{ id: 'kuloterin-2', name: '' }, '/icon.svg'],
  [{ id: 'pendro', name: '', icon: '/api/uploads/x.png' }, '/api/uploads/x.png'],
  [{ id: 'yorun', name: '' }, '🦉'],
  [{ id: 'deneme', name: '', icon: '🧪' }, '🧪'],
  [{ id: 'deneme', name: '' }, '📁'],
])('gives the project %j the icon %s', (project, icon) => {
  expect(getProjectDisplayIcon(project)).toBe(icon)
})

it('knows the company’s projects by id and code', () => {
  expect(['TVN', 'klt', 'PNDR', null].map(getProjectEmoji)).toEqual(['⚡', '🧳', '📁', '📁'])
  expect(getProjectLogoUrl('tovin.holvet')).toBe('/project-icons/holvet.png')
})

it.each([
  ['Tovin B2B Portal', 'tovin-b2b-portal'],
  ['Çağrı Merkezi', 'cagri-merkezi'],
  ['İzmir Şube', 'izmir-sube'],
  ['  --Yeni__Proje--  ', 'yeni__proje'],
])('names the folder of %s', (name, folder) => {
  expect(folderNameFor(name)).toBe(folder)
})

it('keeps sub-projects in their project’s folder', () => {
  expect([null, { path: '/root/projects/pendro//' }, {}].map(folderOf)).toEqual([
    '/root/',
    '/root/projects/pendro/',
    '/root/',
  ])
})

it('offers what belongs to a project', () => {
  const labels = (project: Parameters<typeof offersInList>[0]) => offersInList(project, 'https://x').map((o) => o.label)
  expect(labels({ id: 'tovin', name: 'Tovin' })).toEqual(['GitHub', 'SSH'])
  expect(labels({ id: 'nu-sol', name: 'Nu Sol' })).toEqual(['Web ↗', 'APK'])
  expect(labels({ id: 'p9', name: 'Tovin.Holvet', path: '/srv/projects/h' })).toEqual(['GitHub', 'APK'])
  expect(labels({ id: 'deneme', name: 'Deneme', path: '/root/deneme' })).toEqual([])
  expect(offersInMenu(null).map((o) => o.address)).toEqual(['/tovin.ssh.apk'])
  expect(offersInMenu({ id: 'x', name: 'Quiro', code: 'Quiro' }).map((o) => o.address)).toEqual([
    '/nu-sol/website/',
    '/nu-sol.apk',
  ])
  expect(offersInMenu({ id: 'deneme', name: 'Deneme' })).toEqual([])
})

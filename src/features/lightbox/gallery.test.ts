import { expect, it } from 'vitest'
import type { Attachment } from '@/wire/attachments'
import { normalizeLightboxUrl, openGallery } from './gallery'

const file = (name: string, is_image = true, url = `/api/uploads/${name}`) => ({ name, url, is_image }) as Attachment
const list = [
  file('a.png'),
  file('b.pdf', false),
  file('c.png'),
  file('', true, '/root/d.png'),
  file('e.png', true, ''),
]
const open = (address: string, position: number, from: Attachment[] | null = list) =>
  openGallery(address, 'Pano', from, position, ({ url }) => url)

it.each([
  ['/root/x/a b.png', '/api/file-download?path=%2Froot%2Fx%2Fa%20b.png&inline=1'],
  ['file:///home/u/%C4%B1%201.png', '/api/file-download?path=%2Fhome%2Fu%2F%C4%B1%201.png&inline=1'],
  ['/srv/p.png', '/api/file-download?path=%2Fsrv%2Fp.png&inline=1'],
  [' /api/uploads/a.png ', '/api/uploads/a.png'],
  ['/designs/a.png', '/designs/a.png'],
  ['https://ornek.test/root/a.png', 'https://ornek.test/root/a.png'],
  ['blob:http://localhost/1', 'blob:http://localhost/1'],
  [null, ''],
])('finds %s', (address, expected) => expect(normalizeLightboxUrl(address)).toBe(expected))

it('holds the pictures of the list, and opens at the chosen one', () => {
  const { gallery, index, image } = open('/api/uploads/c.png', 2)
  expect(gallery.map(({ name }) => name)).toEqual(['a.png', 'c.png', 'Görsel'])
  expect([index, image.name]).toEqual([1, 'c.png'])
  expect(open('/root/d.png', 1).index).toBe(2)
  expect(open('/api/uploads/yok.png', 9).index).toBe(0)
})

it('shows one picture where the list holds none', () => {
  const alone = { gallery: [{ url: '/api/x.png', name: 'Pano' }], index: 0, image: { url: '/api/x.png', name: 'Pano' } }
  for (const none of [null, [], [file('b.pdf', false), file('e.png', true, '')]])
    expect(open('/api/x.png', 0, none)).toEqual(alone)
})

import { expect, it } from 'vitest'
import { cleanAttachmentItem, mergeAttachments } from './wireForm'

const stored = { id: 'share_7', name: 'a.png', path: '/srv/a.png', url: '/api/uploads/a.png', size: 9 }

it('leaves what belongs to the page behind', () => {
  const file = new File(['x'], 'Film.MP4')
  const clean = cleanAttachmentItem({
    name: 'Film.MP4',
    previewUrl: 'blob:1',
    file,
    isUploading: true,
    uploadError: 'x',
  })
  expect(clean).toMatchObject({ filename: 'Film.MP4', url: 'blob:1', previewUrl: 'blob:1', is_video: true, size: 0 })
  expect(Object.keys(clean)).not.toEqual(expect.arrayContaining(['file']))
  expect(cleanAttachmentItem({ ...stored, previewUrl: 'blob:2' }).previewUrl).toBe(stored.url)
})

it.each([
  ['the address without its query', stored, { ...stored, id: 'x', path: '', name: 'b', url: `${stored.url}?v=2` }, 1],
  ['the id that a server gave', { id: 'share_7', name: 'a' }, { id: 'share_7', name: 'b' }, 1],
  ['name and size', { id: 'att_1', name: 'a', size: 5 }, { id: 'att_2', name: 'a', size: 5 }, 1],
  ['no name alone beside one with a size', { id: 'att_1', name: 'a' }, { id: 'att_2', name: 'a', size: 1234 }, 2],
])('tells one file by %s', (_rule, one, other, count) => {
  const merged = mergeAttachments([one], [other])
  expect(merged).toHaveLength(count)
  expect(merged[0]!.name).toBe(one.name)
})

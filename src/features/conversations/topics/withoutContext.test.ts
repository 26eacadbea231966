import { expect, it } from 'vitest'
import type { Conversation } from '@/wire/conversations'
import { isMediaCatalog, mediaCatalogOf, runsWithoutContext } from './withoutContext'

it.each<[Partial<Conversation>, boolean, boolean]>([
  [{ id: 'reels-catalog-lab' }, true, true],
  [{ title: 'MEDYA  &  REELS' }, true, true],
  [{ title: 'Haftalık video inceleme' }, true, true],
  [{ parent_conv_id: 'reels-catalog-lab' }, true, true],
  [{ title: 'Crm Komuta Merkezi' }, true, false],
  [{ title: '🧘 Zen Odası #2' }, true, false],
  [{ id: 'crm-contact-ali-1', title: 'video inceleme' }, true, false],
  [{ crm_contact_id: 'c1', title: 'video inceleme' }, true, false],
  [{ no_context: true }, true, false],
  [{ title: 'Ödeme planı' }, false, false],
  [{ id: ' ' }, false, false],
])('%j runs without context: %s, collects media: %s', (record, withoutContext, media) => {
  const conversation = { id: 'c', ...record }
  expect(runsWithoutContext(conversation)).toBe(withoutContext)
  expect(isMediaCatalog(conversation)).toBe(media)
})

it('takes a closed media catalog only when no open one is listed', () => {
  const closed = { id: 'reels-catalog-1', is_closed: true }
  const open = { id: 'reels-catalog-2' }
  expect(mediaCatalogOf([{ id: 'c' }, closed, open])).toBe(open)
  expect(mediaCatalogOf([{ id: 'c' }, closed])).toBe(closed)
  expect(mediaCatalogOf([{ id: 'c' }])).toBeNull()
})

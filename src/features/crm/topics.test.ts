import { describe, expect, it } from 'vitest'
import type { Conversation } from '@/wire/conversations'
import { contactTag, taskTag } from './contextTags'
import { commandHub, contactTopic, newestFirst, zenRoom } from './topics'

const ali = { id: 'c1', full_name: 'Ali Kaya' }

describe('the conversations of a topic', () => {
  it.each<[string, Conversation, boolean]>([
    ['a later part', { id: 'x', title: 'ali kaya  #3' }, true],
    ['a title that goes on', { id: 'x', title: 'Ali Kaya teklif' }, true],
    ['a longer name', { id: 'x', title: 'Ali Kayacı' }, false],
    ['its own, renamed', { id: 'x', title: 'Teklif', crm_contact_id: 'c1' }, true],
    ['a namesake’s', { id: 'x', title: 'Ali Kaya', crm_contact_id: 'c2' }, false],
    ['the linked one', { id: 'linked', title: 'Başka' }, true],
    ['a part of the linked one', { id: 'x', title: 'Başka', family_root_id: 'linked' }, true],
    ['one about somebody else', { id: 'x', family_root_id: 'linked', crm_contact_id: 'c2' }, false],
    ['a namesake’s that lost its mark', { id: 'x', title: 'Ali Kaya', family_root_id: 'theirs' }, false],
    ['one without a title', { id: 'x', title: null as never }, false],
  ])('%s', (_, conversation, belongs) => {
    const topic = contactTopic({ ...ali, crm_conversation_id: 'linked' }, 'pendro')
    expect(
      topic.parts([conversation, { id: 'linked' }, { id: 'theirs', crm_contact_id: 'c2' }]).includes(conversation),
    ).toBe(belongs)
  })

  it('tells the command hub and the focus room by their names, however written', () => {
    const listed = [{ id: 'a', title: 'CRMKomuta  merkezi #2' }, { id: 'b', title: 'zen odasi' }, { id: 'c' }]
    expect(commandHub('tovin').parts(listed)).toEqual([listed[0]])
    expect(zenRoom.parts(listed)).toEqual([listed[1]])
  })

  it('puts the newest part first', () => {
    const parts = [
      { id: 'old', last_prompt_at: 9 },
      { id: 'first', part_number: 2, mtime: 1 },
      { id: 'new', mtime: 10 },
    ]
    expect(newestFirst(parts).map(({ id }) => id)).toEqual(['first', 'new', 'old'])
  })
})

describe('the words before a prompt', () => {
  const steps = ['a', 'b', 'c', 'd', 'e', 'f'].map((text) => ({ text }))
  it.each([
    [contactTag(null), '[CRM Komuta Merkezi · Sıfır Bağlam]'],
    [contactTag(ali), '[CRM Kişi · Sıfır Bağlam: Ali Kaya | Varsayılan Kanal: whatsapp | Dil: OTOMATİK]'],
    [
      contactTag({ ...ali, phone: '5', email: 'a@b', preferred_channel: 'viber', language: 'tr' }),
      '[CRM Kişi · Sıfır Bağlam: Ali Kaya | Tel: 5 | E-posta: a@b | Varsayılan Kanal: viber | Dil: TR]',
    ],
    [taskTag(null, 'tovin'), '[Zen Odası · Sıfır Bağlam | Proje: tovin]'],
    [
      taskTag({ id: 't1', title: 'Ara', scheduled_date: '2026-01-02', scheduled_start_time: '09:00' }, 'pendro'),
      '[Zen Odası · Sıfır Bağlam | Görev: Ara (t1) | Proje: pendro | Mod: hybrid | Takvim: 2026-01-02 09:00]',
    ],
    [
      taskTag({ id: 't1', title: 'Ara', checklist: [{ text: 'bitti', done: true }, ...steps] }, 'tovin'),
      '[Zen Odası · Sıfır Bağlam | Görev: Ara (t1) | Proje: tovin | Mod: hybrid | Açık Adımlar: ' +
        '1. [adım] a ; 2. [adım] b ; 3. [adım] c ; 4. [adım] d ; 5. [adım] e]',
    ],
  ])('%s', (tag, expected) => expect(tag).toBe(`${expected}\n\n`))
})

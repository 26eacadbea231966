// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { tellSent, whenOthersSend, withoutSent } from './sentDrafts'

const draft = (text: string, files: string[] = []) => ({
  text,
  reply: null,
  attachments: files.map((url) => ({ id: url, name: url, filename: url, path: '', url, size: 1, type: '' })),
})

/** What a tab hears that begins now, of what another one sends after that. */
function heardOf(send: () => void) {
  const other = vi.spyOn(performance, 'timeOrigin', 'get').mockReturnValue(1)
  send()
  other.mockReturnValue(0)
  const hear = vi.fn<Parameters<typeof whenOthersSend>[0]>()
  whenOthersSend(hear)
  other.mockRestore()
  return hear.mock.calls.map(([sent]) => sent)
}

beforeEach(() => localStorage.clear())

const long = 'uzun '.repeat(1000)

it.each([
  ['Raporu özetle', 'Raporu özetle', ''],
  ['Raporu özetle', 'Raporu', ''],
  ['Önce\n\nRaporu özetle', 'Raporu özetle', ''],
  ['Önce\n\nRaporu özetle', 'Raporu', 'Raporu'],
  ['Raporu', 'Raporu özetle', 'Raporu özetle'],
  [long, long, ''],
  [long, `${long}ve dahası`, `${long}ve dahası`],
])('takes away the copy of what was sent, and nothing more (%#)', (text, copy, left) => {
  const [sent] = heardOf(() => tellSent(draft(text, ['/a.pdf'])))
  const { attachments, ...rest } = withoutSent(sent!, draft(copy, ['/a.pdf', '/b.pdf']))
  expect([rest.text, attachments.map(({ url }) => url)]).toEqual([left, ['/b.pdf']])
})

it('remembers the latest, and passes over what is damaged', () => {
  const texts = Array.from({ length: 30 }, (_, n) => `istem ${n}`)
  vi.useFakeTimers()
  const heard = heardOf(() => {
    for (const text of texts) {
      tellSent(draft(text))
      vi.advanceTimersByTime(1)
    }
  })
  vi.useRealTimers()
  expect(heard.map(({ text }) => text)).toEqual(texts.slice(-20))
  for (const damaged of ['{', '{"a":1}', '[null,3,{"text":"a"}]']) {
    localStorage.setItem('tovin_sent_drafts', damaged)
    expect(heardOf(() => {})).toEqual([])
  }
})

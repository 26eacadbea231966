import { describe, expect, it } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import { earlierAnswers, isStaleStep, passGuard, releaseGuard, withoutRepeats } from './replayGuard'

const one = 'Yedek alındı ve denetlendi.'
const two = 'Tablolar taşındı, sayılar eşleşti.'
const three = 'Eski sunucu kapatıldı, günlükler saklandı.'
const long = 'Bu uzun yanıt altmış karakterden çok daha uzun olduğu için yarım kalan tekrarı da tanınır ve düşer.'
const earlier = [one, two, three, long]

const card = (more: Partial<ChatMessage> = {}): ChatMessage => ({ id: 'new', sender: 'tovin', text: '', ...more })

describe('a whole text', () => {
  it.each([
    ['is new', 'Yeni yanıt.', 'Yeni yanıt.'],
    ['repeats an answer', `${one}\n\nYeni yanıt.`, 'Yeni yanıt.'],
    ['repeats three, then a fourth', `${one}\n${two}\r\n${three}\n${one}\nYeni.`, `${one}\nYeni.`],
    ['is a repeat and nothing else', ` ${one} \n`, ''],
    ['breaks off inside a repeat', one.slice(0, 16), ''],
    ['is too short to be told from a repeat', one.slice(0, 14), one.slice(0, 14)],
    ['goes on in the line of an earlier answer', `${one} Ama dahası var.`, `${one} Ama dahası var.`],
    ['keeps the blanks behind the cut line break', `${one}\n  - girintili`, '  - girintili'],
  ])('%s', (_, text, expected) => expect(withoutRepeats(text, earlier)).toBe(expected))

  it('comes back as it is when nothing was answered before', () => expect(withoutRepeats('  a', [])).toBe('  a'))
})

describe('a streamed text', () => {
  /** What the pieces show one after the other, and what the end of the turn adds. */
  function stream(pieces: string[], answers = earlier, on = card()) {
    const shown = pieces.map((piece) => passGuard(on, piece, () => answers))
    return [...shown, releaseGuard(on, () => answers)]
  }

  it.each<[string, string[], string[]]>([
    ['is new from the first letter', ['Yeni', ' yanıt'], ['Yeni', ' yanıt', '']],
    [
      'begins like an earlier answer',
      ['Yedek', ' alındı', ' mı?', ' Evet.'],
      ['', '', 'Yedek alındı mı?', ' Evet.', ''],
    ],
    ['repeats an answer first', [one.slice(0, 9), one.slice(9), '\n\n', 'Yeni', '.'], ['', '', '', 'Yeni', '.', '']],
    ['repeats several in one piece', [`${one}\n${two}\nYeni`], ['Yeni', '']],
    ['is a repeat and nothing else', [one, '\n'], ['', '', '']],
    ['says an earlier answer and goes on in its line', [one, ' Ama dahası var.'], ['', `${one} Ama dahası var.`, '']],
    ['ends inside a short beginning', [long.slice(0, 40)], ['', long.slice(0, 40)]],
    ['ends inside a long beginning', [long.slice(0, 70)], ['', '']],
    ['begins with blanks', ['\n', 'Yeni'], ['', '\nYeni', '']],
  ])('%s', (_, pieces, shown) => expect(stream(pieces)).toEqual(shown))

  it('passes when nothing was answered before', () => expect(stream(['Yedek'], [])).toEqual(['Yedek', '']))
  it('passes in a card that continues for an added prompt', () =>
    expect(stream([one], earlier, card({ _isAppending: true }))).toEqual([one, '']))
})

it('looks for repeats among the answers above a card and those noted when it was drawn', () => {
  const streaming = card({ _priorTovinTexts: [two, 'kısa'] })
  const messages = [
    card({ id: '1', text: ` ${one} ` }),
    card({ id: '2', text: two }),
    card({ id: '3', text: 'Tamam.' }),
    card({ id: '4', text: long, isStreaming: true }),
    { ...card({ id: '5', text: long }), sender: 'user' as const },
    streaming,
    card({ id: '6', text: three }),
  ]
  expect(earlierAnswers(messages, streaming)).toEqual([two, one])
  expect(earlierAnswers(messages)).toEqual([one, two, three])
})

it.each([
  [5, 5, true],
  [5, 6, false],
  [-1, 0, false],
  [undefined, 1, false],
  [5, undefined, false],
])('with the baseline %s, step %s belongs to an earlier turn: %s', (_baselineStepMax, step, expected) =>
  expect(isStaleStep(card({ _baselineStepMax }), step)).toBe(expected),
)

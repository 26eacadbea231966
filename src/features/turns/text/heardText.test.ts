import { expect, it } from 'vitest'
import { continueText, createHeardText, textBefore } from './heardText'

it.each([
  ['what was heard since follows', 'Bir iki', 'Bir iki üç dört', 'Bir iki üç dört'],
  ['nothing was written yet', '', 'Bir iki', 'Bir iki'],
  [
    'an answer that was taken up again has older words in front',
    'Eski. | a | a | a | a | a | a | a',
    '| a | a | a | a | a | a | a | b',
    'Eski. | a | a | a | a | a | a | a | b',
  ],
  ['what was written is newer', 'Bir iki üç', 'Bir', 'Bir iki üç'],
  ['nothing was heard', 'Bir', undefined, 'Bir'],
])('%s', (_, written, heard, expected) => expect(continueText(written, heard)).toBe(expected))

const older = 'Yedek alındı.\n\n'
const said = '- Tablolar tek tek taşındı.'

it.each([
  ['an answer that was taken up again', older + said, said, older],
  ['one that has only begun to go on', `${older}- Ta`, '- Ta', older],
  ['one of which the page has missed a part', `${older}- Tablolar tek tek taş.`, said, older],
  ['one that was not taken up again', '- Tablolar tek', said, ''],
  ['one that the page knows better', `${said} ${said}`, said.slice(0, 22), ''],
])('finds the older words of %s', (_, text, words, expected) => expect(textBefore(words, text)).toBe(expected))

it('remembers each turn from its beginning, or not at all', () => {
  const { hear, of } = createHeardText()
  const say = (conversation_id: string, text_delta: string) =>
    hear({ type: 'step_update', conversation_id, task_db_id: '1', text_delta })
  say('a', 'ortadan')
  expect(of('a')).toBeUndefined()
  hear({ type: 'ack', conversation_id: 'a', task_db_id: '1' })
  say('a', 'Bir')
  hear({ type: 'ack', conversation_id: 'a', task_db_id: '1' })
  say('a', ' iki')
  expect(of('a')).toBe('Bir iki')
  hear({ type: 'sync_state', tasks: { b: { text: 'Üç' } } })
  say('b', ' dört')
  expect([of('a'), of('b')]).toEqual([undefined, 'Üç dört'])
  hear({ type: 'done', conversation_id: 'b' })
  expect(of('b')).toBeUndefined()
})

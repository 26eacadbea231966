import { expect, it } from 'vitest'
import { hang, type Side } from './hang'

const frame = { left: 0, top: 40, right: 400, bottom: 840 }
const button = (left: number, top: number) => ({ left, right: left + 36, top, bottom: top + 36 })

it.each<[string, ReturnType<typeof button>, number, Side, object]>([
  ['below its opener', button(20, 60), 300, {}, { left: '20px', top: '62px', maxHeight: '730px' }],
  ['where its opener ends', button(350, 60), 300, { isAtEnd: true }, { left: '186px', top: '62px' }],
  ['within the frame', button(350, 60), 300, {}, { left: '192px' }],
  ['above where there is no room below', button(20, 780), 300, {}, { bottom: '66px', maxHeight: '726px' }],
  ['above where it is asked to', button(20, 500), 300, { opensUp: true }, { bottom: '346px' }],
  ['above the row of its opener', button(20, 700), 300, { opensUp: true, rowTop: 600 }, { bottom: '246px' }],
  ['over that row where it would not fit', button(20, 400), 300, { opensUp: true, rowTop: 300 }, { bottom: '446px' }],
  ['below where there is no room above', button(20, 60), 300, { opensUp: true }, { top: '62px' }],
  ['in its place while it is small enough', button(20, 740), 50, {}, { top: '742px' }],
])('hangs %s', (_, opener, height, side, expected) => {
  expect(hang(opener, frame, { width: 200, height }, side)).toMatchObject(expected)
})

let areInUse = false
const note = ({ type, detail }: UIEvent) => {
  // Screen readers click without a press.
  if (type !== 'click' || !detail) areInUse = type !== 'pointerdown'
}
for (const type of ['keydown', 'click', 'pointerdown'] as const) addEventListener(type, note, true)

/** Whoever opened something with a key goes on with the keys: what has opened then takes the focus. */
export const keysInUse = () => areInUse

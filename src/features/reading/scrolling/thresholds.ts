/** Every distance (in pixels) and time (in milliseconds) by which the chat's scrolling is judged. */

/** The chat counts as being at its end when no more than this lies below what is on screen. */
export const END = {
  /** After the page has moved it, and while an answer grows. */
  atRest: 35,
  /** After a gesture, or a step to a prompt. */
  afterGesture: 40,
  saved: 45,
  afterScroll: 50,
  /** So near it, the reader is with the last prompt. */
  lastPrompt: 55,
}

/** A card that reaches less far into the view is no longer what is being read. */
export const READ_CARD_REACHES_PX = 12
/** A card that ends further above the view has been read past. */
export const PASSED_CARD_PX = 10
/** A saved offset so near the computed one is the exact place on the same device. */
export const SAME_PLACE_PX = 28
/** Not worth a move. */
export const STILL_PX = 1
/** From here on a position counts as the end, where nothing else tells. */
export const END_RATIO = 0.96

/** Between the upper edge and a prompt that was brought there. */
export const LOCKED_PROMPT_GAP_PX = 8
export const STEPPED_PROMPT_GAP_PX = 10
export const SHOWN_CARD_GAP_PX = 12
export const SPACER_CHANGE_PX = 4
/** This share of the chat stays free for the answer to a prompt that was just sent. */
export const ANSWER_ROOM = 0.6

/** Which prompt the reader is with is read off this far below the upper edge. */
export const READING_LINE_PX = 28
/** A prompt that begins further above the edge is one to go back to. */
export const ABOVE_TOP_PX = 4
/** A second press upwards within this time goes on to the prompt before. */
export const REPEATED_STEP_MS = 900

/** A finger that moves less is not scrolling. */
export const FINGER_MOVE_PX = 8
/** The place of the scroll bar. */
export const SCROLL_BAR_PX = 24
/** A smaller change of the width leaves the lines as they are. */
export const TURNED_PX = 20

/** A jump to the top that nobody made: so near the top, from so far below, so long after the reader's last move. */
export const RESET = { top: 15, from: 100, afterGesture: 1500, afterScroll: 450 }

/** The layout settles in steps; a move is repeated at these times after the render. */
export const PASSES = {
  restore: [40, 120, 240, 420, 680],
  align: [50, 160],
  turn: [40, 120, 240, 380],
}
export const ALIGNED_MS = 220
export const TURNED_MS = 550

/** So long after a move of the page, scrolling still counts as its own. */
export const OWN_MOVE = {
  usual: 600,
  restore: 750,
  realign: 450,
  align: 550,
  turn: 850,
  toEnd: 450,
  wayDown: 800,
  step: 750,
  /** The smooth way to a card far off takes the browser one and a half seconds. */
  jump: 1600,
}
/** So long a position is being restored: what is on screen is not the reader's. */
export const RESTORING = { usual: 800, restore: 850, align: 450 }

/** The way down is smooth, and the chat may grow meanwhile: it is put right at these times. */
export const WAY_DOWN_SETTLES_MS = [450, 800] as const
export const STEP_SETTLES_MS = 450
export const CARD_COMES_MS = 60

export const SCROLL_RESTED_MS = 120
export const SEND_AFTER_MS = 280
export const STREAMING_LOOK_MS = 150
export const GLOW_MS = 2000

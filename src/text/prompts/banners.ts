import { comment, earlierChat } from './markers'
import { inOrder, remembered, remove, through } from './scan'

/** The note that says what a prompt replies to. */
export const replyNote = remove({ opening: /\[Bu istem/i, ending: through(/istinaden yazılmıştır\.\]/i) })

/** A stored prompt without what the server wrote around its words: what it is found again by. */
export const withoutBanners = remembered(
  inOrder([remove(comment), remove({ ...earlierChat, opening: /\[Önceki Sohbet Bağlamı/i }), replyNote]),
)

import { blockNames, comment, earlierChat, ifMarked } from './markers'
import { removeBlocksOf } from './matching'
import { inOrder, remembered, remove, through } from './scan'

/** A stored prompt without what the server wrote around its words: what it is found again by. */
export const withoutBanners = remembered(
  inOrder([
    ifMarked(blockNames.flatMap(removeBlocksOf)),
    remove(comment),
    remove({ ...earlierChat, opening: /\[Önceki Sohbet Bağlamı/i }),
    remove({ opening: /\[Bu istem/i, ending: through(/istinaden yazılmıştır\.\]/i) }),
  ]),
)

import type { CardVisual } from '../content/visuals/resolveCardVisual'
import { CARD_IMG_PREFIX } from '../platform/ownServer'
import type { TitledPicture } from './lightbox'

/** The tablet's own app brings the same pictures along. */
const PACKED_PICTURES = 'file:///android_asset/cards/'

export const cardPicture = ({ imgFile, bookTitleTr, bookTitleGr }: CardVisual): TitledPicture => ({
  src: CARD_IMG_PREFIX + imgFile,
  fallback: PACKED_PICTURES + imgFile,
  tr: bookTitleTr,
  gr: bookTitleGr,
})

import { tones, type Tone } from '@/ui/tones'
import { kindOf, type CardKind, type RadarFeedCard } from './state/cards'

export const kindTones: Record<CardKind, Tone> = { radar: 'blue', academy: 'purple', library: 'green' }

/** Gives an element the colour of a kind, as `--kind`. */
export const inColourOf = (kind: CardKind) => ({ '--kind': tones[kindTones[kind]] })
export const inColourOfCard = (card: RadarFeedCard) => inColourOf(kindOf(card))

import { localStore } from '@/platform/storage'
import { createFeed } from '../../seed/createFeed'
import type { RadarFeedCard, RadarInstallationInfo } from './cards'
import { getCardGroupTitle } from './groupTitle'

const KEY = 'tovin_radar_installations'
type Records = Record<string, RadarInstallationInfo>

function readRecords(): Records {
  const records: unknown = JSON.parse(localStore.read(KEY) ?? '{}')
  if (typeof records !== 'object' || records === null || Array.isArray(records)) throw new TypeError('not a record')
  return records as Records
}

/** The feed on show, and how it learns of a card that was put to work from outside. */
interface OpenFeed {
  cards: RadarFeedCard[]
  installed(card: RadarFeedCard, info: RadarInstallationInfo): void
}

/** Which cards were put to work. The device remembers it when the window has long been closed. */
export function createInstallations() {
  let openFeed: OpenFeed | null = null

  function saveInstallation(cardId: string, info: RadarInstallationInfo) {
    try {
      const records = JSON.stringify({ ...readRecords(), [cardId]: info })
      localStore.write(KEY, records)
      if (localStore.read(KEY) !== records) throw new Error('storage refuses')
    } catch (error) {
      console.warn('saveInstallation error:', error)
    }
  }

  function loadSavedInstallations(cards: RadarFeedCard[]) {
    try {
      const records = readRecords()
      for (const card of cards) if (Object.hasOwn(records, card.id)) restore(card, records[card.id]!)
    } catch (error) {
      console.warn('loadSavedInstallations error:', error)
    }
  }

  function updateInstallationInfoDirect(cardIdOrTitle: string, info: RadarInstallationInfo) {
    const key = cardIdOrTitle.toLowerCase()
    const isMeant = (card: RadarFeedCard) =>
      card.id === cardIdOrTitle ||
      card.headline.includes(cardIdOrTitle) ||
      getCardGroupTitle(card).toLowerCase() === key
    const card = (openFeed?.cards ?? createFeed().cards).find(isMeant)
    if (!card) return
    saveInstallation(card.id, info)
    openFeed?.installed(card, info)
  }

  window.updateTovinRadarInstallation = updateInstallationInfoDirect

  return {
    saveInstallation,
    loadSavedInstallations,
    /** Answers how to end it. */
    follow(feed: OpenFeed) {
      openFeed = feed
      return () => {
        if (openFeed === feed) openFeed = null
      }
    },
  }
}

/** An earlier opening has put this card to work. */
function restore(card: RadarFeedCard, info: RadarInstallationInfo) {
  card.installationInfo = info
  if (card.isAcademy) Object.assign(card, { academyStatus: 'completed', studyProgress: 100 })
  else card.singleExecuted = true
  if (card.isLibrary) card.libraryStatus = 'synthesized'
  else if (!card.isAcademy) card.inReport = true
}

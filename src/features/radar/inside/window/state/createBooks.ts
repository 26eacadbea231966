import { ref, shallowRef } from 'vue'
import type { FeedNeighbours } from './createFeedView'
import type { RadarFeedCard, RadarReportItem } from './cards'

interface Neighbours extends Pick<FeedNeighbours, 'noteOrder'> {
  reportItemOf(card: RadarFeedCard): RadarReportItem | undefined
}

const beforeDot = (text: string | undefined, otherwise: string) => text?.split('•')[0]!.trim() ?? otherwise

/** Books: their map, their summary, and how their rules come into the agents' memory. */
export function createBooks({ noteOrder, reportItemOf }: Neighbours) {
  const selectedBookForMindmap = shallowRef<RadarFeedCard | null>(null)
  const selectedBookForSummary = shallowRef<RadarFeedCard | null>(null)
  const activeMindmapBranchIndex = ref(0)

  function openMindmapModal(book: RadarFeedCard) {
    book.mindmap ??= { title: book.mindmapRoot || book.headline, branches: book.mindmapBranches ?? [] }
    book.bookAuthor ??= beforeDot(book.author, 'Bilinmeyen Yazar')
    activeMindmapBranchIndex.value = 0
    selectedBookForMindmap.value = book
  }

  function openBookSummaryModal(book: RadarFeedCard) {
    book.bookAuthor ??= beforeDot(book.author, 'Bilinmeyen Yazar')
    book.bookPages ??= beforeDot(book.duration, 'Özet')
    selectedBookForSummary.value = book
  }

  const closeMindmapModal = () => void (selectedBookForMindmap.value = null)
  const closeBookSummaryModal = () => void (selectedBookForSummary.value = null)

  function synthesizeBookToMemory(book = selectedBookForMindmap.value ?? selectedBookForSummary.value) {
    if (!book) return
    book.libraryStatus = 'synthesized'
    book.singleExecuted = true
    const note = 'Tovin Bilişsel Hafızasına & RAG Grafiğine Mühürlendi'
    Object.assign(reportItemOf(book) ?? {}, { singleDone: true, note })
    const name = `${book.bookAuthor} - ${book.headline.slice(0, 30)}...`
    noteOrder(`🧠 "${name}" zihin haritası ve kuralları Tovin bilişsel belleğine mühürlendi!`, 'bellek', book)
  }

  return {
    selectedBookForMindmap,
    selectedBookForSummary,
    activeMindmapBranchIndex,
    openMindmapModal,
    openBookSummaryModal,
    closeMindmapModal,
    closeBookSummaryModal,
    synthesizeBookToMemory,
  }
}

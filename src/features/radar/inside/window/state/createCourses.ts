import { shallowRef } from 'vue'
import type { FeedNeighbours } from './createFeedView'
import type { RadarCourseModule, RadarFeedCard, RadarReportItem } from './cards'

interface Neighbours extends Pick<FeedNeighbours, 'noteOrder'> {
  reportItemOf(card: RadarFeedCard): RadarReportItem | undefined
}

const FIRST_PART = 24
const STEP = 30
/** So many percent belong to one module. */
const MODULE = 35

/** Courses: the owner agrees to one, and the agents study it step by step. */
export function createCourses({ noteOrder, reportItemOf }: Neighbours) {
  const selectedCourseForPurchase = shallowRef<RadarFeedCard | null>(null)

  function openPurchaseModal(course: RadarFeedCard) {
    selectedCourseForPurchase.value = course
    if (course.academyStatus === 'suggested') course.academyStatus = 'awaiting_approval'
  }

  const closePurchaseModal = () => void (selectedCourseForPurchase.value = null)

  const nameOf = ({ headline }: RadarFeedCard) => `${headline.slice(0, 45)}...`

  function approveAndStartStudy(course = selectedCourseForPurchase.value) {
    if (!course) return
    course.academyStatus = 'studying'
    course.studyProgress = FIRST_PART
    course.currentLesson = 'Modül 1: Video Transkriptleri Alınıyor & Kod Şablonları Çözümleniyor...'
    if (course.modules?.[0]) course.modules[0].status = 'in_progress'
    const text = `${nameOf(course)} (%${FIRST_PART} İzlendi • Tovin Sentezliyor)`
    Object.assign(reportItemOf(course) ?? {}, { checked: true, text })
    noteOrder('✅ Satın alım onaylandı! Tovin eğitimi izlemeye başladı.', 'satın alma', course)
    closePurchaseModal()
  }

  function stepStudyCourse(course: RadarFeedCard) {
    const next = Math.min(100, (course.studyProgress ?? 0) + STEP)
    course.studyProgress = next
    if (next === 100) return finish(course)
    course.academyStatus = 'studying'
    course.currentLesson = `Modül ${Math.floor(next / STEP) + 1}: Algoritma Kuralları Ayrıştırılıyor (%${next})...`
    studyModules(course.modules ?? [], next)
    noteOrder(`🧠 Tovin eğitimi çözümlüyor: %${next} sentezlendi.`, 'eğitim', course)
    Object.assign(reportItemOf(course) ?? {}, { text: `${nameOf(course)} (%${next} İzlendi)` })
  }

  function studyModules(modules: RadarCourseModule[], progress: number) {
    const present = Math.min(modules.length - 1, Math.floor(progress / MODULE))
    for (const module of modules.slice(0, present)) module.status = 'completed'
    if (modules[present]) modules[present].status = 'in_progress'
  }

  function finish(course: RadarFeedCard) {
    course.academyStatus = 'completed'
    course.currentLesson = 'Tüm Modüller İzlendi • Yetenekler Canlıya Mühürlendi!'
    for (const module of course.modules ?? []) module.status = 'completed'
    course.singleExecuted = true
    const name = course.headline.slice(0, 35)
    noteOrder(`🎉 "${name}..." eğitimi tamamlandı! Yetenekler sisteme monte edildi.`, 'eğitim', course)
    Object.assign(reportItemOf(course) ?? {}, {
      text: `${nameOf(course)} (%100 Mühürlendi)`,
      singleDone: true,
      note: 'Eğitim Tovin Tarafından İzlendi ve Yetenek Evrildi',
    })
  }

  return { selectedCourseForPurchase, openPurchaseModal, closePurchaseModal, approveAndStartStudy, stepStudyCourse }
}

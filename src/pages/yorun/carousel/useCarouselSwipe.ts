/*
 * Turns touches, mouse drags and arrow keys into steps through cards, words and questions. A press
 * stores one held drag, moves feed it to the arithmetic in swipe.ts and shift the track, and
 * letting go puts the track back to rest before endSwipe decides whether to step. Keys skip all
 * this and step at once. The listeners share the held drag and the time until which a click is
 * swallowed; that time outlives the drag, because the click comes after it.
 */
import { onMounted, type Ref } from 'vue'
import { useListener } from '@/platform/useListener'
import type { LearningApp } from '../learningApp'
import { activeDeck, getActiveChapter, notebookQuestions } from '../places/whereabouts'
import { endsInClick, endSwipe, followingOf, moveSwipe, startSwipe, type CarouselBounds, type Swipe } from './swipe'

const SWALLOW_CLICK_FOR_MS = 220

type Mode = 'lesson' | 'vocab' | 'exam19' | 'practice'

/**
 * A press on one of these, or on anything inside one, starts no drag, so that buttons and fields
 * keep working as usual.
 */
const controls = 'button, input, select, textarea, a'

/** Moves the slides of the main view by finger, mouse and arrow keys. */
export function useCarouselSwipe(main: Readonly<Ref<HTMLElement | null>>, app: LearningApp) {
  const { state, navigation, game } = app
  let held: { swipe: Swipe; mode: Mode; track: HTMLElement; bounds: CarouselBounds } | null = null
  let swallowsUntil = 0

  function getCarouselBounds(mode: Mode): CarouselBounds {
    const chapter = getActiveChapter(state)
    const row = (cur: number, len: number) => ({ cur, len, isSingleSlide: false })
    switch (mode) {
      case 'lesson':
        return row(state.activeCardIndex, activeDeck(state).length)
      case 'vocab':
        return row(state.activeVocabIndex, chapter?.vocab.length ?? 0)
      case 'exam19':
        return row(state.activeExam19Index, notebookQuestions(state).length)
      case 'practice':
        // With isSingleSlide set, followingOf and endSwipe ask neither for cur nor for len, so the
        // 0 is no real place.
        return { cur: 0, len: game.getChapterQuestions(chapter?.id ?? '').length, isSingleSlide: true }
    }
  }

  // Takes any string, because the keys pass the tab on show: one that matches no line does
  // nothing. Keys do not ask endSwipe first, so steps beyond the ends arrive here too.
  function step(mode: string, delta: 1 | -1) {
    if (mode === 'lesson') navigation.stepLessonCard(delta)
    if (mode === 'vocab') navigation.stepVocabCard(delta)
    if (mode === 'exam19') navigation.stepExam19Card(delta)
    if (mode === 'practice' && delta > 0) game.nextSmartQuestion()
    if (mode === 'practice' && delta < 0) game.prevQuestion()
  }

  function press(target: EventTarget | null, x: number, y: number) {
    const viewport = target instanceof Element && !target.closest(controls) && target.closest('[data-carousel]')
    const track = viewport ? viewport.querySelector<HTMLElement>('.yorun-carousel-track') : null
    if (!viewport || !track) return
    const mode = viewport.getAttribute('data-carousel') as Mode
    held = { swipe: startSwipe(x, y, performance.now()), mode, track, bounds: getCarouselBounds(mode) }
  }

  function drag(event: Event, x: number, y: number) {
    if (!held) return
    held.swipe = moveSwipe(held.swipe, x, y)
    // Whoever scrolls the page keeps scrolling it: the drag is gone until the next press, even if
    // the finger then turns aside.
    if (held.swipe.axis === 'vertical') held = null
    if (held?.swipe.axis !== 'horizontal') return
    // Keeps the page from moving along with the slide, which works for touches only because
    // touchmove is registered as not passive.
    if (event.cancelable) event.preventDefault()
    held.track.classList.add('is-dragging')
    place(held.track, held.bounds, followingOf(held.swipe.dx, held.bounds))
  }

  function place(track: HTMLElement, { cur, isSingleSlide }: CarouselBounds, offset = 0) {
    // Card 2 of a row, pulled 30 pixels to the left, gets -200% + -30px.
    track.style.transform = `translate3d(calc(${isSingleSlide ? 0 : -100 * cur}% + ${offset}px), 0, 0)`
  }

  function letGo() {
    if (!held) return
    const { swipe, mode, track } = held
    // Emptied before anything else happens, so that a further mouseup or touchend finds nothing to
    // end.
    held = null
    if (swipe.axis !== 'horizontal') return
    if (!endsInClick(swipe)) swallowsUntil = performance.now() + SWALLOW_CLICK_FOR_MS
    // Read anew, since the place or the length of the row may have changed since the press.
    const bounds = getCarouselBounds(mode)
    track.classList.remove('is-dragging')
    place(track, bounds)
    const end = endSwipe(swipe, performance.now(), bounds)
    if (end !== 'stay') step(mode, end === 'next' ? 1 : -1)
  }

  function swallowClick(event: MouseEvent) {
    // Swallows one click at most: the first within the time sets it back to 0, and the next goes
    // through.
    if (performance.now() > swallowsUntil) return
    swallowsUntil = 0
    event.stopPropagation()
    event.preventDefault()
  }

  /** A second finger changes nothing: the slide still follows the first, and rests when it is lifted. */
  const touchStart = ({ touches, target }: TouchEvent) => {
    const [finger] = touches
    if (!finger || touches.length > 1) return
    held = null
    press(target, finger.clientX, finger.clientY)
  }
  const touchMove = (event: TouchEvent) => {
    const [finger] = event.touches
    if (finger && event.touches.length === 1) drag(event, finger.clientX, finger.clientY)
  }
  const mouseDown = ({ button, target, clientX, clientY }: MouseEvent) => {
    if (button === 0) press(target, clientX, clientY)
  }
  const mouseMove = (event: MouseEvent) => drag(event, event.clientX, event.clientY)

  function pressKey({ key, target }: KeyboardEvent) {
    if (state.panelMode === 'parent' || app.signIn.isGateShown()) return
    // Here the arrows move the cursor or change the choice.
    if (target instanceof Element && target.closest('input, textarea, select')) return
    if (key === 'ArrowRight') step(state.studentTab, 1)
    if (key === 'ArrowLeft') step(state.studentTab, -1)
  }

  onMounted(() => {
    const view = main.value!
    view.addEventListener('touchstart', touchStart, { passive: true })
    view.addEventListener('touchmove', touchMove, { passive: false })
    view.addEventListener('touchend', letGo, { passive: true })
    view.addEventListener('touchcancel', letGo, { passive: true })
    view.addEventListener('mousedown', mouseDown)
    // Capturing stops the click before it reaches the handlers inside the view.
    view.addEventListener('click', swallowClick, { capture: true })
  })
  // On the window, so that a mouse that leaves the view while dragging still moves the slide and
  // can let it go.
  useListener(window, 'mousemove', mouseMove)
  useListener(window, 'mouseup', letGo)
  useListener(window, 'keydown', pressKey)
}

import { expect, it } from 'vitest'
import { fitted, framed, inHundredths, scrolled, within, zoomedAbout, zoomToFit } from './view'

const tall = { width: 760, height: 1160 }
const wide = { width: 1440, height: 920 }
const line = { width: 1480, height: 570 }
const loose = { least: 0.15, greatest: Infinity }
const tight = { least: 0.6, greatest: 1 }

it.each([
  [tall, 390, 844, 6, loose, 0.5, 5, 132],
  [wide, 1920, 1080, 24, loose, 1.12, 154, 25],
  [wide, 100, 100, 24, loose, 0.15, -58, -19],
  [line, 1280, 720, 36, tight, 0.82, 33, 126],
  [line, 1920, 1080, 36, tight, 1, 220, 255],
  [line, 1024, 768, 36, tight, 0.64, 38, 202],
  [line, 800, 600, 36, tight, 0.6, -44, 129],
])('fits %o into %i × %i', (content, width, height, margin, limits, zoom, panX, panY) => {
  expect(fitted(content, { width, height }, margin, limits)).toEqual({ zoom, panX, panY })
})

it.each([
  [{ x: 1140, y: 430 }, { x: 640, y: 360 }, 0.9, -386, -27],
  [{ x: 140, y: 130 }, { x: 195, y: 844 * 0.38 }, 0.75, 90, 223],
  [{ x: 380, y: 422 }, { x: 195, y: 844 * 0.35 }, 0.48, 13, 93],
  [{ x: 1080, y: 180 }, { x: 960, y: 540 }, 0.85, 42, 387],
])('puts %o of the drawing at %o', (point, at, zoom, panX, panY) => {
  expect(framed(point, at, zoom)).toEqual({ zoom, panX, panY })
})

it('fits a part of the drawing within limits', () => {
  const zoomFor = (width: number, height: number, greatest: number) =>
    inHundredths(within(zoomToFit({ width: 720, height: 160 }, { width, height }), { least: 0.28, greatest }))
  expect([zoomFor(342, 374, 0.65), zoomFor(1824, 984, 0.85), zoomFor(100, 900, 0.65)]).toEqual([0.48, 0.85, 0.28])
})

it('keeps what lies under the pointer in its place, and everything when the zoom stays', () => {
  const view = { zoom: 0.8, panX: -40.4, panY: 12 }
  expect(zoomedAbout({ x: 200, y: 100 }, view, 0.9)).toEqual({ zoom: 0.9, panX: -70, panY: 1 })
  expect(zoomedAbout({ x: 200, y: 100 }, view, 0.8)).toBe(view)
})

it('scrolls to the ends of a drawing, and leaves it where it lay beyond them', () => {
  const steps = [
    [0, 100, -100],
    [0, -50, 0],
    [-550, 100, -600],
    [80, 30, 50],
    [80, -30, 80],
  ] as const
  for (const [pan, by, expected] of steps) expect(scrolled(pan, by, 1000, 400)).toBe(expected)
  expect([scrolled(10, -500, 100, 400), scrolled(10, 500, 100, 400)]).toEqual([300, 0])
})

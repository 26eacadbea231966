/**
 * Draws a faint grid of dots, two gold cables and small glowing lights on a canvas the size of the
 * window. playScene sizes the canvas, listens for resizing and draws the first picture, after
 * which each frame asks for the next unless reduced motion is preferred. Positions are fractions
 * of the width and height, worked out anew in every frame, so a resize needs no recalculation of
 * its own. The lights travel on the upper cable.
 */
interface Point {
  x: number
  y: number
}

interface Particle {
  /** Its place on the cable, from 0 to 1. */
  t: number
  /**
   * Added to t once per drawn frame: at 0.002 a full run takes about 500 frames, at 0.005 about
   * 200.
   */
  speed: number
  size: number
  alpha: number
}

const PARTICLES = 24
const GRID = 32
const gold = '212, 175, 55'
const lightGold = '255, 229, 153'

export function getBezierPoint(p0: Point, p1: Point, p2: Point, p3: Point, t: number): Point {
  // Works out the cubic curve as a polynomial, one axis at a time. With x values 0.5, 0.35, 0.65
  // and 0.5, c is -0.45, b is 1.35 and a is -0.9, so t = 0.5 gives 0.5 again.
  const along = (axis: keyof Point) => {
    const c = 3 * (p1[axis] - p0[axis])
    const b = 3 * (p2[axis] - p1[axis]) - c
    const a = p3[axis] - p0[axis] - c - b
    return a * t ** 3 + b * t ** 2 + c * t + p0[axis]
  }
  return { x: along('x'), y: along('y') }
}

const between = (low: number, high: number) => low + Math.random() * (high - low)

/** Light that runs along a cable behind the page, from its head to the agent and on to the seal. */
export function playScene(canvas: HTMLCanvasElement) {
  const drawing = canvas.getContext('2d')
  if (!drawing) return
  /** Where nothing is to move by itself, one picture does. */
  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches
  let width = 0
  let height = 0
  const at = (x: number, y: number): Point => ({ x: x * width, y: y * height })

  const particles: Particle[] = Array.from({ length: PARTICLES }, () => ({
    t: Math.random(),
    speed: between(0.002, 0.005),
    size: between(1.5, 3),
    alpha: between(0.4, 1),
  }))

  function resize() {
    // Setting a canvas's size also wipes it, which is why the still picture is drawn again after a
    // resize.
    width = canvas.width = window.innerWidth
    height = canvas.height = window.innerHeight
  }

  function drawCable(from: Point, by1: Point, by2: Point, to: Point, alpha: number, thickness: number) {
    drawing!.beginPath()
    drawing!.moveTo(from.x, from.y)
    drawing!.bezierCurveTo(by1.x, by1.y, by2.x, by2.y, to.x, to.y)
    drawing!.strokeStyle = `rgba(${gold}, ${alpha})`
    drawing!.lineWidth = thickness
    drawing!.stroke()
  }

  function drawParticle({ size, alpha }: Particle, { x, y }: Point) {
    const radius = size * 3
    const light = drawing!.createRadialGradient(x, y, 0, x, y, radius)
    light.addColorStop(0, `rgba(${lightGold}, ${alpha})`)
    light.addColorStop(0.5, `rgba(${gold}, ${alpha / 2})`)
    // Ends in the same gold at zero alpha, so the glow fades out without a visible rim.
    light.addColorStop(1, `rgba(${gold}, 0)`)
    drawing!.fillStyle = light
    drawing!.beginPath()
    drawing!.arc(x, y, radius, 0, Math.PI * 2)
    drawing!.fill()
  }

  function renderCanvas() {
    drawing!.clearRect(0, 0, width, height)
    drawing!.fillStyle = 'rgba(255, 255, 255, 0.015)'
    for (let x = 0; x < width; x += GRID) for (let y = 0; y < height; y += GRID) drawing!.fillRect(x, y, 1, 1)

    const corePoint = at(0.5, 0.15)
    const heroPoint = at(0.5, 0.5)
    const bend1 = at(0.35, 0.32)
    const bend2 = at(0.65, 0.38)
    const sealPoint = at(0.5, 0.88)
    drawCable(corePoint, bend1, bend2, heroPoint, 0.12, 1.5)
    drawCable(heroPoint, at(0.4, 0.68), at(0.6, 0.74), sealPoint, 0.1, 1)
    for (const particle of particles) {
      particle.t += particle.speed
      if (particle.t > 1) particle.t = 0
      drawParticle(particle, getBezierPoint(corePoint, bend1, bend2, heroPoint, particle.t))
    }
    if (!isCalm) requestAnimationFrame(renderCanvas)
  }

  resize()
  window.addEventListener('resize', () => {
    resize()
    if (isCalm) renderCanvas()
  })
  renderCanvas()
}

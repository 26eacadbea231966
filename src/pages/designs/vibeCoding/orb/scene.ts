import {
  AmbientLight,
  IcosahedronGeometry,
  Mesh,
  MeshBasicMaterial,
  MeshPhongMaterial,
  PerspectiveCamera,
  PointLight,
  Scene,
  WebGLRenderer,
} from 'three'
import { type OrbMode, orbModes } from './modes'

const RADIUS = 1.6
const DETAIL = 20
const CAGE_SCALE = 1.08
const DISTANCE = 4.2
const PULSE_SCALE = 1.25
/** A graphics chip needs a fraction of it, the processor many times as long. */
const LONGEST_FRAME_MS = 16

/** Shows the assistant's state. */
export type ShowState = (mode: OrbMode, isPulsing: boolean) => void

/** Light that does not fade on its way, as bright as it says. */
const light = (color: string, place: number) => {
  const point = new PointLight(color, 2, 50, 0)
  point.position.set(place, place, place)
  return point
}

/**
 * Draws the orb into the element for the life of the page. Throws where the device cannot draw in three dimensions, or
 * only with the processor, which the rest of the page needs.
 */
export function startOrb(container: HTMLElement): ShowState {
  const size = () => ({ width: container.clientWidth || 600, height: container.clientHeight || 440 })
  const renderer = new WebGLRenderer({ alpha: true, antialias: true, failIfMajorPerformanceCaveat: true })
  renderer.setPixelRatio(Math.min(devicePixelRatio, 2))

  const camera = new PerspectiveCamera(45, 1, 0.1, 1000)
  const fit = () => {
    const { width, height } = size()
    camera.aspect = width / height
    // A narrow room would cut the orb off at its sides.
    camera.position.z = DISTANCE / Math.min(1, camera.aspect * 0.9)
    camera.updateProjectionMatrix()
    renderer.setSize(width, height)
  }

  const geometry = new IcosahedronGeometry(RADIUS, DETAIL)
  const skin = new MeshPhongMaterial({ shininess: 90, transparent: true, opacity: 0.85 })
  const wire = new MeshBasicMaterial({ wireframe: true, transparent: true, opacity: 0.35 })
  const sphere = new Mesh(geometry, skin)
  const cage = new Mesh(geometry, wire)
  cage.scale.setScalar(CAGE_SCALE)
  const scene = new Scene()
  scene.add(sphere, cage, new AmbientLight('#ffffff', 0.6), light('#8b5cf6', 5), light('#06b6d4', -5))

  let isPulsing = false
  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches
  const start = performance.now()
  function draw() {
    const t = isCalm ? 0 : (performance.now() - start) / 1000
    sphere.rotation.set(t * 0.15, t * 0.25, 0)
    cage.rotation.set(-t * 0.1, -t * 0.2, 0)
    sphere.scale.setScalar(isPulsing ? PULSE_SCALE : 1 + 0.03 * Math.sin(2 * t))
    renderer.render(scene, camera)
  }

  function frameTime() {
    const context = renderer.getContext()
    const before = performance.now()
    draw()
    // Only whoever asks for a point of the picture waits until it is drawn.
    context.readPixels(0, 0, 1, 1, context.RGBA, context.UNSIGNED_BYTE, new Uint8Array(4))
    return performance.now() - before
  }

  fit()
  // The first frame also prepares everything, and a busy moment may hold up another one.
  const fastest = Math.min(...[0, 1, 2, 3].map(frameTime))
  if (fastest > LONGEST_FRAME_MS) {
    renderer.dispose()
    renderer.forceContextLoss()
    throw new Error(`One frame takes ${Math.round(fastest)} ms.`)
  }
  container.append(renderer.domElement)

  /** Where nothing is to move by itself, each change is one picture. */
  const drawChange = () => isCalm && draw()
  window.addEventListener('resize', () => {
    fit()
    drawChange()
  })
  new IntersectionObserver((places) => {
    const isSeen = places.at(-1)!.isIntersecting
    renderer.setAnimationLoop(isSeen && !isCalm ? draw : null)
    if (isSeen) drawChange()
  }).observe(container)

  return (mode, pulses) => {
    const colors = orbModes[mode]
    skin.color.set(colors.sphere)
    skin.emissive.set(colors.glow)
    wire.color.set(colors.cage)
    isPulsing = pulses
    drawChange()
  }
}

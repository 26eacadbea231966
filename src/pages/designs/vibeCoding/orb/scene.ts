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
const PULSE = { scale: 1.25, milliseconds: 400 }

export interface OrbScene {
  setMode(mode: OrbMode): void
  pulse(): void
}

/** Light that does not fade on its way, as bright as it says. */
const light = (color: string, place: number) => {
  const point = new PointLight(color, 2, 50, 0)
  point.position.set(place, place, place)
  return point
}

/** Draws the orb into the element for the life of the page. Throws where the device cannot draw in three dimensions. */
export function startOrb(container: HTMLElement, mode: OrbMode): OrbScene {
  const size = () => ({ width: container.clientWidth || 600, height: container.clientHeight || 440 })
  // Without a graphics chip every frame would hold up the whole page: the picture serves better there.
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

  function setMode(next: OrbMode) {
    const colors = orbModes[next]
    skin.color.set(colors.sphere)
    skin.emissive.set(colors.glow)
    wire.color.set(colors.cage)
  }

  let isPulsing = false
  function pulse() {
    isPulsing = true
    setTimeout(() => (isPulsing = false), PULSE.milliseconds)
  }

  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches
  const start = performance.now()
  renderer.setAnimationLoop(() => {
    const t = isCalm ? 0 : (performance.now() - start) / 1000
    sphere.rotation.set(t * 0.15, t * 0.25, 0)
    cage.rotation.set(-t * 0.1, -t * 0.2, 0)
    sphere.scale.setScalar(isPulsing ? PULSE.scale : 1 + 0.03 * Math.sin(2 * t))
    renderer.render(scene, camera)
  })

  setMode(mode)
  fit()
  window.addEventListener('resize', fit)
  container.append(renderer.domElement)
  return { setMode, pulse }
}

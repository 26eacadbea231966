/*
 * A small stand-in for the company map, which others make. The page that frames it tells it which project is selected
 * and when the root belongs back into the middle.
 */
const { root, branches } = document.body.dataset
const plan = document.body.appendChild(Object.assign(document.createElement('main'), { id: 'plan' }))
const lines = plan.appendChild(document.createElementNS('http://www.w3.org/2000/svg', 'svg'))
const reach = innerWidth < 640 ? { x: 130, y: 190 } : { x: 290, y: 230 }
/** How far the middle of a name lies from its line's end. */
const NAME_PX = 22
let shift = { x: 0, y: 0 }

// The names are written as on the page around the map.
const fonts = [...parent.document.styleSheets].flatMap(({ cssRules }) => [...cssRules])
const isFont = (rule) => rule.constructor.name === 'CSSFontFaceRule'
document.head.appendChild(document.createElement('style')).textContent = fonts
  .filter(isFont)
  .map(({ cssText }) => cssText)
  .join('')

function place(name, look, x, y) {
  const node = plan.appendChild(document.createElement('div'))
  node.textContent = name
  node.className = look
  node.style.transform = `translate(calc(${x}px - 50%), calc(${y}px - 50%))`
  return node
}

function lead(x, y) {
  const line = lines.appendChild(document.createElementNS(lines.namespaceURI, 'line'))
  line.setAttribute('x2', x)
  line.setAttribute('y2', y)
}

function moveTo(x, y) {
  shift = { x, y }
  plan.style.translate = `${x}px ${y}px`
}

branches.split(', ').forEach((name, index, { length }) => {
  const angle = (index / length) * 2 * Math.PI - Math.PI / 2
  const [x, y] = [Math.cos(angle) * reach.x, Math.sin(angle) * reach.y]
  lead(x, y)
  if (y < 0) place(name, 'place', x, y - NAME_PX)
  else place(name, 'place below', x, y + NAME_PX)
})
const center = place(root, 'root', 0, 0)

addEventListener('pointerdown', (start) => {
  const from = shift
  const follow = (event) => moveTo(from.x + event.clientX - start.clientX, from.y + event.clientY - start.clientY)
  plan.classList.add('held')
  addEventListener('pointermove', follow)
  addEventListener(
    'pointerup',
    () => {
      plan.classList.remove('held')
      removeEventListener('pointermove', follow)
    },
    { once: true },
  )
})

const moves = { ArrowLeft: [60, 0], ArrowRight: [-60, 0], ArrowUp: [0, 60], ArrowDown: [0, -60] }
addEventListener('keydown', ({ key }) => {
  const move = moves[key]
  if (move) moveTo(shift.x + move[0], shift.y + move[1])
})

addEventListener('message', ({ origin, data }) => {
  if (origin !== location.origin) return
  if (data.type === 'CENTER_ROOT') moveTo(0, 0)
  if (data.type === 'PROJECT_CHANGED') center.textContent = data.project.name
})

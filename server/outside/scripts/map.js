/*
 * A small stand-in for the company map, which others make. The page that frames it tells it which project is selected
 * and when the root belongs back into the middle.
 */
const { root, branches } = document.body.dataset
const plan = document.body.appendChild(Object.assign(document.createElement('main'), { id: 'plan' }))
let shift = { x: 0, y: 0 }

function place(name, x, y) {
  const node = plan.appendChild(document.createElement('div'))
  node.textContent = name
  node.style.transform = `translate(calc(${x}px - 50%), calc(${y}px - 50%))`
  return node
}

function moveTo(x, y) {
  shift = { x, y }
  plan.style.translate = `${x}px ${y}px`
}

const center = place(root, 0, 0)
center.className = 'root'
branches.split(', ').forEach((name, index, { length }) => {
  const angle = (index / length) * 2 * Math.PI - Math.PI / 2
  place(name, Math.cos(angle) * 130, Math.sin(angle) * 190)
})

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

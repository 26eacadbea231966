// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { createOffice, preparedPrompt } from '../../../../../tests/support/office'
import { createFloorPlan } from '../floorPlan/createFloorPlan'
import { createMetroMap } from '../metro/createMetroMap'
import { missions } from '../seed/agents/missions'
import { personas } from '../seed/agents/personas'
import { createPersona } from './createPersona'
import { createAgentDrawer } from './createAgentDrawer'

function officeDrawer() {
  const workspace = createOffice()
  return { workspace, drawer: workspace.insideOf(createAgentDrawer) }
}

it('holds the cast, each with what the drawer shows of them', () => {
  const cast = personas.map(({ id }) => createPersona(id)!)
  const ids = cast.map(({ id }) => id)
  expect(ids).toEqual([...new Set(ids)])
  for (const persona of cast) {
    const [later, earlier] = persona.recentLogs
    expect(later!.time > earlier!.time).toBe(true)
    expect([persona.skills.length, persona.relatedTasks!.length]).not.toContain(0)
  }
  expect(createPersona('gorkem')).toMatchObject({
    avatar: '🛰️',
    tools: ['Pazar Araştırması', 'Rakip Analizi', 'Sektör Trendleri', 'Veri Tarama'],
    systemPromptSample: 'Pazar ve Rakip Araştırması Uzmanı.',
  })
  expect(createPersona('ilter')!.skills).toContain('Harita Görselleştirme')
})

it('shows Kutay at first, and then whom it is asked for', () => {
  const { drawer } = officeDrawer()
  const shown = () => [
    drawer.selectedAgent.value.id,
    drawer.selectedAgent.value.level,
    drawer.isDrawerOpenOnMobile.value,
  ]
  expect([...shown(), drawer.selectedAgent.value.relatedTasks]).toEqual(['kutay', 'L4 Otonom', false, undefined])
  drawer.selectAgentById('bati')
  drawer.selectAgentById('constructor')
  expect(shown()).toEqual(['kutay', 'L4 Otonom', false])
  drawer.selectAgentById('kutay')
  expect(shown()).toEqual(['kutay', 'L4 Uzman', true])
  drawer.selectedAgent.value.progress = 1
  drawer.selectAgentById('kutay')
  expect(drawer.selectedAgent.value.progress).toBe(92)
})

it('selects nobody where a drag of the floor ends', () => {
  vi.useFakeTimers()
  const { workspace, drawer } = officeDrawer()
  const plan = workspace.insideOf(createFloorPlan)
  plan.onFloorMouseDown(new MouseEvent('mousedown', { clientX: 0 }))
  plan.onFloorMouseMove(new MouseEvent('mousemove', { clientX: 5 }))
  plan.onFloorMouseUp()
  drawer.selectAgentById('mete')
  expect(drawer.selectedAgent.value.id).toBe('kutay')
  vi.advanceTimersByTime(200)
  drawer.selectAgentById('mete')
  expect(drawer.selectedAgent.value.id).toBe('mete')
  vi.useRealTimers()
})

it.each([
  ['tovin', 'kutay', true],
  ['', 'kutay', true],
  ['tirun', 'ilter', true],
  ['yorun', 'ilter', false],
  ['dulmo', 'kutay', false],
])('tells for the venture "%s" the mission of %s', (venture, id, hasOwn) => {
  const { workspace, drawer } = officeDrawer()
  workspace.insideOf(createMetroMap).selectedMetroVentureProjectId.value = venture
  drawer.selectAgentById(id)
  const own = missions[venture || 'tovin']?.[id]
  expect(own !== undefined).toBe(hasOwn)
  expect(drawer.currentAgentProjectMission.value).toBe(own ?? createPersona(id)!.projectMission)
})

it('gives an agent a task in the chat', () => {
  const { workspace, drawer } = officeDrawer()
  drawer.selectAgentById('ulas')
  drawer.assignDirectTask()
  expect([preparedPrompt(workspace), drawer.isDrawerOpenOnMobile.value]).toEqual(['@Ulaş ', false])
  drawer.assignDirectTask({ ...drawer.selectedAgent.value, name: '' })
  expect(preparedPrompt(workspace)).toBe('@Kutay ')
})

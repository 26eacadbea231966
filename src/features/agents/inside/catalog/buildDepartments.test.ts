import { expect, it } from 'vitest'
import { attachAutomationTasksToDepartments, buildFactoryDepartmentsForProject } from './buildDepartments'
import type { ProjectDepartment } from './records'

const build = (name = 'Tovin') => attachAutomationTasksToDepartments(buildFactoryDepartmentsForProject(name), name)
const countsOf = ({ id, specialistAgents, setupSteps, routines, documents, history }: ProjectDepartment) => [
  id,
  specialistAgents.length,
  specialistAgents.flatMap(({ tasks }) => tasks).length,
  setupSteps.length,
  routines.length,
  documents.length,
  documents.flatMap(({ versions }) => versions).length,
  history.length,
]

it('gives every project nine departments with all that they hold', () => {
  expect(build().map(countsOf)).toEqual([
    ['strateji', 8, 29, 5, 4, 3, 5, 3],
    ['yazilim', 5, 15, 4, 2, 3, 5, 2],
    ['devreye_alma', 2, 7, 4, 2, 1, 2, 1],
    ['guvenlik', 2, 7, 3, 1, 1, 2, 1],
    ['pazarlama', 3, 10, 3, 1, 1, 1, 1],
    ['satis', 1, 12, 3, 1, 1, 2, 1],
    ['musteri_destek', 2, 14, 3, 1, 1, 2, 1],
    ['hukuk', 1, 6, 4, 1, 1, 2, 1],
    ['finans', 1, 7, 3, 1, 1, 2, 1],
  ])
  const agents = build().flatMap(({ specialistAgents }) => specialistAgents)
  const documents = build().flatMap((department) => department.documents)
  expect(documents.every(({ agentId }) => agents.some(({ id }) => id === agentId))).toBe(true)
  expect(documents.every(({ title }) => title.startsWith('Tovin '))).toBe(true)
})

it('puts what can run by itself behind an agent’s own tasks, once', () => {
  const departments = build('Pendro')
  attachAutomationTasksToDepartments(departments, 'Pendro')
  const tasks = departments.find(({ id }) => id === 'satis')!.specialistAgents[0]!.tasks
  const numbers = ['01', '02', '04', '05', '17', '18', '24', '25', '53']
  expect(tasks.map(({ id }) => id)).toEqual([
    'sat-tsk-1',
    'sat-tsk-2',
    'sat-tsk-3',
    ...numbers.map((number) => `auto-tsk-${number}`),
  ])
  expect(tasks[0]!.prompt).toMatch(/^🎯 \[Pendro • Kutay .*\]\n📌 Görev: Kurumsal Teklif Dosyası\n📋 Kapsam: /)
})

it('keeps the projects apart', () => {
  const [one, other] = [build('Tovin'), build('Pendro')]
  one[0]!.documents[0]!.versions.length = 0
  expect(other[0]!.documents[0]!.versions).toHaveLength(2)
  expect(other[2]!.routines[1]!.targetConfig).toBe('/backups/pendro')
})

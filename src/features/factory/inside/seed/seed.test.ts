/*
 * Checks that the seed holds together across its separate files: departments, agents, documents
 * and workflows refer to each other by plain strings, which the compiler cannot verify. The first
 * three tests look at counts, references and documents; the last one shows that a change to one
 * result does not leak into the next call.
 */
import { expect, it } from 'vitest'
import { tasksOf } from '@/text/factory/line'
import { getInitialAgentsList } from './roster'
import { getInitialDepartments } from './departments/departments'
import { getInitialDmsFilesCatalog } from './documents'
import { getInitialWorkflows } from './workflows'

/**
 * Shared by the tests and only read by them; the test that changes something fetches its own data.
 */
const departments = getInitialDepartments()
const tasks = departments.flatMap(tasksOf)
const codes = tasks.map(({ code }) => code)
const agents = getInitialAgentsList()
const agentIds = agents.map(({ id }) => id)

// The totals are fixed on purpose of comparison, so adding or removing a task, substep, skill or
// version means changing the number here as well.
it('is complete', () => {
  const groups = departments.flatMap((department) => department.groups)
  const substeps = tasks.flatMap((task) => task.substeps ?? [])
  const documents = getInitialDmsFilesCatalog()
  expect({
    departments: departments.length,
    groups: groups.length,
    tasks: tasks.length,
    substeps: substeps.length,
    agents: agents.length,
    skills: agents.flatMap(({ skills }) => skills).length,
    versions: documents.flatMap(({ versions }) => versions).length,
    workflows: getInitialWorkflows().length,
  }).toEqual({
    departments: 8,
    groups: 15,
    tasks: 40,
    substeps: 106,
    agents: 23,
    skills: 78,
    versions: 21,
    workflows: 27,
  })
  // Ids have to differ across all four kinds, not just within one. A duplicate would make the set
  // smaller than the list.
  const ids = [...groups, ...tasks, ...substeps, ...agents].map(({ id }) => id)
  expect(new Set(ids).size).toBe(ids.length)
})

it('names only what there is, and what comes earlier on the line', () => {
  tasks.forEach((task, at) => {
    // Only the codes before this task count, which rules out circles and waiting for a later task.
    // For the first task the slice is empty, so it can depend on nothing.
    expect(codes.slice(0, at)).toEqual(expect.arrayContaining(task.dependsOn))
    // Here the whole line counts; the position of an unlocked task is not tested.
    expect(codes).toEqual(expect.arrayContaining(task.unlocks))
    expect(agentIds).toContain(task.assignedAgentId)
    // This approver is accepted without having to be on the list of agents.
    expect([...agentIds, 'orvel']).toContain(task.approvalGate?.approverAgentId)
    expect(task.substeps!.map(({ code }) => code)).toEqual(task.substeps!.map((_, place) => task.code + 'abcde'[place]))
  })
  // The line has a single way in and, by the next check, a single end.
  expect(tasks.filter(({ dependsOn }) => !dependsOn.length).map(({ code }) => code)).toEqual(['1.1'])
  expect(tasks.filter(({ unlocks }) => !unlocks.length).map(({ code }) => code)).toEqual(['8.3'])
})

it('files each document under the task that produces it, with one current version', () => {
  for (const document of getInitialDmsFilesCatalog()) {
    const task = tasks.find(({ expectedFile }) => expectedFile === document.name)
    // A document whose name no task expects fails here too, because undefined does not equal its
    // agent.
    expect(task?.assignedAgentId).toBe(document.assignedAgentId)
    const current = document.versions!.filter(({ isCurrent }) => isCurrent)
    // Comparing the whole list catches no current version, two of them, and one that differs from
    // the document's own.
    expect(current.map(({ version }) => version)).toEqual([document.version])
  }
})

// The changes go to results that are then dropped; the second calls would show them if any record
// were shared.
it('begins anew with each call', () => {
  tasksOf(getInitialDepartments()[0]!)[0]!.status = 'done'
  getInitialDmsFilesCatalog()[0]!.versions![0]!.isCurrent = false
  expect(tasksOf(getInitialDepartments()[0]!)[0]!.status).toBe('pending')
  expect(getInitialDmsFilesCatalog()[0]!.versions![0]!.isCurrent).toBe(true)
})

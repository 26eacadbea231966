/*
 * Pins the shape of the built catalogue: how many streams, workflows, tasks, jobs and desks it
 * holds, and how its entries relate to each other. The lists below flatten the streams once when
 * the module loads, and the tests share these same objects. A test that changes one must therefore
 * put it back before it ends. Adding or removing a seed entry means updating the totals here.
 */
import { expect, it } from 'vitest'
import { masterWorkflows as streams } from './masterWorkflows'

const workflows = streams.flatMap((stream) => stream.workflows)
const tasks = workflows.flatMap((workflow) => workflow.task_breakdown)
const jobs = workflows.flatMap((workflow) => workflow.jobs)
/**
 * A workflow without a pipeline adds no desks; only 9 of the 33 have one.
 */
const desks = workflows.flatMap((workflow) => workflow.pipeline ?? [])
const workflow = (id: string) => workflows.find((candidate) => candidate.id === id)!

it('holds three streams of workflows with their tasks, jobs and desks', () => {
  expect(streams.map((stream) => [stream.code, stream.workflows.length])).toEqual([
    ['M1-GENESIS', 10],
    ['M2-GROWTH', 11],
    ['M3-OPS', 12],
  ])
  // Numbers are padded to two digits, so sorting them as text also sorts them by value, and the
  // last of 33 is wf-33.
  expect(workflows.map(({ id }) => id).toSorted()[32]).toBe('wf-33')
  expect(new Set(workflows.map(({ id }) => id)).size).toBe(33)
  const codes = workflows.flatMap(({ task_codes }) => task_codes)
  // There is one task more than there are codes, 231 against 230, because wf-13 has a task that
  // its codes leave out. Workflows share codes, so only 46 differ.
  expect([tasks.length, codes.length, new Set(codes).size]).toEqual([231, 230, 46])
  expect([jobs.length, new Set(jobs.map((job) => job.id)).size]).toEqual([64, 20])
  expect([desks.length, workflows.filter(({ pipeline }) => pipeline).length]).toEqual([61, 9])
})

it('breaks every workflow down into its codes, one of them into a further task', () => {
  const further = workflows.flatMap(({ id, task_codes, task_breakdown }) =>
    task_breakdown.filter(({ code }) => !task_codes.includes(code)).map(({ code }) => [id, code]),
  )
  expect(further).toEqual([['wf-13', '3.7']])
})

it('gives each workflow a copy of its jobs', () => {
  const shared = jobs.filter((job) => job.id === 'daily-reconciliation')
  expect(shared.length).toBeGreaterThan(1)
  expect(shared[1]).toEqual(shared[0])
  // Changing one copy shows whether the other shares its array, which comparing contents alone
  // could not tell. The pop below restores the catalogue for the tests after it.
  shared[0]!.steps.push('yeni adım')
  expect(shared[1]!.steps).not.toContain('yeni adım')
  shared[0]!.steps.pop()
})

it('names a job by its file, or by the department that does it', () => {
  const { path, raw_name, dept } = workflow('wf-15').jobs.find((job) => job.id === 'sample-dispatch')!
  expect([path, raw_name, dept]).toEqual([
    'departments/sales/sample-dispatch.md',
    'Job: Numune Sevkiyat Planı ve Soğuk Zincir Teslim Kaydı (v1.3)',
    undefined,
  ])
  const byDepartment = workflow('wf-15').jobs.find((job) => job.id === 'job-sales-1')!
  expect(byDepartment).toMatchObject({ file: path, dept: 'B2B Satış & SDR' })
  expect(byDepartment).not.toHaveProperty('path')
})

it('leaves one workflow without a project', () => {
  // Looks for the key itself, so a project_id present but undefined would not count as missing.
  expect(workflows.filter((candidate) => !('project_id' in candidate)).map(({ id }) => id)).toEqual(['wf-32'])
  expect(workflow('wf-31')).toMatchObject({ project_id: 'qelmarin-fintech', projectName: 'Tovin.Qelfora' })
})

it.each([
  ['name', 26, 56],
  ['tagline', 114, 343],
  ['badge', 20, 50],
  ['trigger_condition', 45, 124],
] as const)('keeps each %s between %i and %i characters', (field, least, most) => {
  // Both limits are allowed lengths, counted in UTF-16 units as JavaScript does. The texts out of
  // range are collected, so a failure shows them.
  expect(workflows.map((each) => each[field]).filter(({ length }) => length < least || length > most)).toEqual([])
})

/*
 * Checks rules that the catalogue built from the seeds must keep, without fixing its totals, so
 * workflows can be added freely as long as they follow them. The flattened lists are shared by the
 * tests, so whoever changes an entry has to undo it.
 */
import { expect, it } from 'vitest'
import { masterWorkflows as streams } from './masterWorkflows'

const workflows = streams.flatMap((stream) => stream.workflows)
const jobs = workflows.flatMap((workflow) => workflow.jobs)
/**
 * The assertion hides a wrong id: the lookup then gives undefined, and the test fails where it is
 * used.
 */
const workflow = (id: string) => workflows.find((candidate) => candidate.id === id)!

it('holds three streams of workflows, each with a number of its own', () => {
  expect(streams.map(({ code }) => code)).toEqual(['M1-GENESIS', 'M2-GROWTH', 'M3-OPS'])
  expect(new Set(workflows.map(({ id }) => id)).size).toBe(workflows.length)
})

it('breaks every workflow down into its codes, one of them into a further task', () => {
  // Listed tasks must come first and in the order of the codes; further ones may only follow. The
  // id labels the failing workflow.
  for (const { id, task_codes, task_breakdown } of workflows)
    expect(
      task_breakdown.slice(0, task_codes.length).map(({ code }) => code),
      id,
    ).toEqual(task_codes)
  const { task_codes, task_breakdown } = workflow('wf-13')
  expect([task_codes.includes('3.7'), task_breakdown.at(-1)!.code]).toEqual([false, '3.7'])
})

it('gives each workflow a copy of its jobs', () => {
  const shared = jobs.filter((job) => job.id === 'daily-reconciliation')
  expect(shared.length).toBeGreaterThan(1)
  expect(shared[1]).toEqual(shared[0])
  // Equal contents could still be one shared array, so a step is added to one copy and looked for
  // in the other, then taken away again.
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
  // The department's job points to the same file, but has no version and therefore no path.
  expect(byDepartment).not.toHaveProperty('path')
})

it('leaves a workflow that belongs to nobody without a project', () => {
  expect(workflow('wf-32')).not.toHaveProperty('project_id')
  expect(workflow('wf-31')).toMatchObject({ project_id: 'qelmarin-fintech', projectName: 'Tovin.Qelfora' })
})

it.each(['name', 'tagline', 'badge', 'trigger_condition', 'purpose'] as const)('writes the %s of each', (field) => {
  // Blanks alone count as unwritten, and a failure lists the ids concerned.
  expect(workflows.filter((each) => !each[field].trim()).map(({ id }) => id)).toEqual([])
})

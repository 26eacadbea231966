/*
 * Turns the department seeds into the records of one project and grades percentages into colour
 * names. Building copies each seed into new objects, numbers their ids from the department's code
 * and puts the project's name into chosen titles. Those ids carry no project, so they repeat from
 * one project to the next and identify a record only within its own.
 */
import type { MockupDepartment } from './records'
import { departmentSeeds, type DepartmentSeed } from './seed/departments'

/** The nine departments of one project. Every call makes records of their own, so no project touches another's. */
export const buildDepartmentsForProject = (project: string): MockupDepartment[] =>
  departmentSeeds.map((seed) => build(seed, project))

function build(seed: DepartmentSeed, project: string): MockupDepartment {
  const { code } = seed
  // Runs on across the agents, so the second agent's tasks continue the count and no id occurs
  // twice in a department.
  let taskNumber = 0
  // Built before the document, which looks up its author's name here. Only the first task of the
  // first agent gets the project's name, as place and at are both 0 there.
  const agents = seed.agents.map(({ tasks, ...agent }, place) => ({
    ...agent,
    status: '🟢 Aktif',
    tasks: tasks.map(([title, desc, progress], at) => ({
      id: `${code}-tsk-${++taskNumber}`,
      title: place + at === 0 ? `${project} ${title}` : title,
      desc,
      progress,
    })),
  }))
  // Needs at least one version, the last being the selected one, and an agentId found among this
  // department's agents.
  const { document } = seed
  return {
    id: seed.id,
    icon: seed.icon,
    name: seed.name,
    naturalDesc: seed.naturalDesc,
    uptime: seed.uptime,
    healthLatency: seed.healthLatency,
    serviceHealth: seed.serviceHealth,
    specialistAgents: agents,
    setupSteps: seed.steps.map(([title, desc, progress], at) => ({
      id: `${code}-${at + 1}`,
      title: at === 0 ? `${project} ${title}` : title,
      desc,
      progress,
    })),
    routines: seed.routines.map((routine, at) => ({
      ...routine,
      id: `rt-${code}-${at + 1}`,
      targetConfig: routine.targetConfig === '/backups/' ? `/backups/${project.toLowerCase()}` : routine.targetConfig,
      active: true,
    })),
    documents: [
      {
        id: `doc-${code}-1`,
        title: `${project} ${document.title}`,
        format: document.format,
        agentId: document.agentId,
        agentName: agents.find((agent) => agent.id === document.agentId)!.name,
        selectedVersion: document.versions.at(-1)![0],
        versions: document.versions.map(([v, date, summary, content]) => ({
          v,
          date,
          summary,
          content: content.replace(/^(?:#|--) /, (mark) => `${mark}${project} `),
        })),
      },
    ],
    liveOutputTitle: `${project} ${seed.live.title}`,
    liveOutputSummary: seed.live.summary,
    metrics: seed.metrics.map(([label, value]) => ({ label, value })),
  }
}

/** The colour of a badge and of a bar: green from 85 percent, amber from 45. */
export const getCompletionBadgeClass = (percent: number) => (percent >= 85 ? 'good' : percent >= 45 ? 'fair' : 'poor')

/**
 * One scale under two names: a new threshold changes badge and bar alike.
 */
export const getCompletionBarClass = getCompletionBadgeClass

/** The colour of a task's card and dot: green only when finished, amber from 40 percent. */
export const getStepCardColorClass = (percent: number) => (percent === 100 ? 'good' : percent >= 40 ? 'fair' : 'poor')
/**
 * Keyed by the names getStepCardColorClass returns. At 90 percent a task is still 'fair' there,
 * though its badge would be 'good'.
 */
export const taskDots = { good: '🟢', fair: '🟡', poor: '🔴' }

import { automations } from '../seed/automation'
import { engineering } from '../seed/engineering'
import type { DepartmentSeed, DocumentSeed } from '../seed/form'
import { marketing, sales, support } from '../seed/growth'
import { finance, legal } from '../seed/office'
import { release, security } from '../seed/operations'
import { strategy } from '../seed/strategy'
import type { AgentTask, DepartmentDocument, ProjectDepartment } from './records'

const seeds = [strategy, engineering, release, security, marketing, sales, support, legal, finance]

/** The nine departments of one project. Every call makes records of their own, so that no project touches another's. */
export const buildFactoryDepartmentsForProject = (projectName: string): ProjectDepartment[] =>
  seeds.map((seed) => build(seed(projectName), projectName))

function build(seed: DepartmentSeed, project: string): ProjectDepartment {
  const { code } = seed
  let tasks = 0
  return {
    id: seed.id,
    icon: seed.icon,
    name: seed.name,
    naturalDesc: seed.naturalDesc,
    subAreas: seed.subAreas?.map(([id, icon, title, desc]) => ({ id, icon, title, desc })),
    specialistAgents: seed.agents.map((agent) => ({
      ...agent,
      tasks: agent.tasks.map(([title, desc, progress]) => ({
        id: `${code}-tsk-${++tasks}`,
        title,
        desc,
        progress,
        isSample: true,
        prompt: promptOf(project, agent.name, title.replace(`${project} `, ''), desc),
      })),
    })),
    setupSteps: seed.steps.map(([title, desc, progress], at) => ({
      id: `${code}-${at + 1}`,
      title,
      desc,
      progress,
      isSample: true,
    })),
    routines: seed.routines.map(([title, desc, schedule, targetConfig], at) => ({
      id: `rt-${code}-${at + 1}`,
      title,
      desc,
      schedule,
      targetConfig,
    })),
    documents: seed.documents.map((document, at) => documentOf(document, `doc-${code}-${at + 1}`)),
    history: seed.history.map(([title, detail, time, status], at) => ({
      id: `h-${code}-${at + 1}`,
      title,
      detail,
      time,
      status,
      isSample: true,
    })),
    liveOutputTitle: '',
    liveOutputSummary: '',
  }
}

const promptOf = (project: string, agent: string, title: string, scope: string) =>
  [`🎯 [${project} • ${agent}]`, `📌 Görev: ${title}`, `📋 Kapsam: ${scope}`].join('\n')

function documentOf({ versions, ...document }: DocumentSeed, id: string): DepartmentDocument {
  const mark = document.format.startsWith('SQL') ? '--' : '#'
  return {
    id,
    ...document,
    selectedVersion: versions.at(-1)![0],
    versions: versions.map(([v, date, summary, text]) => ({
      v,
      date,
      summary,
      content: `${mark} ${document.title} (${v})\n\n${text}`,
      isSample: true,
    })),
  }
}

/** Gives the agents what they can set up to run by itself, behind their own tasks. A second time adds nothing. */
export function attachAutomationTasksToDepartments(departments: ProjectDepartment[], projectName: string) {
  for (const { specialistAgents } of departments)
    for (const { id, name, tasks } of specialistAgents) {
      const known = new Set(tasks.map((task) => task.id))
      tasks.push(...automationsOf(id, name, projectName).filter((task) => !known.has(task.id)))
    }
  return departments
}

const automationsOf = (agentId: string, agentName: string, project: string): AgentTask[] =>
  (automations[agentId] ?? []).map(([number, system, desc, progress]) => {
    const title = `AI ${system} (#${number})`
    return {
      id: `auto-tsk-${number}`,
      title,
      desc,
      progress,
      isSample: true,
      prompt: promptOf(project, agentName, title, desc),
      dependsOn: [],
      unlocks: [],
      expectedFile: null,
      approvalGate: null,
    }
  })

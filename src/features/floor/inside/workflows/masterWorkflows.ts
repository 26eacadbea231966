/*
 * Turns the three seeds into the catalogue once, when the module loads. Each stream builds its
 * workflows, and each workflow looks up its jobs by id among the job files. The seeds stay short
 * because codes, class names, paths and project names are derived here.
 */
import { jobPath, numbered, type JobFile } from '@/text/jobFiles/jobFile'
import { jobFiles, type JobId } from '@/text/jobFiles/seed'
import { genesis } from '../seed/workflows/genesis'
import { growth } from '../seed/workflows/growth'
import { ops } from '../seed/workflows/ops'
import { projects } from '../seed/workflows/projects'
import type { MasterStream, MasterWorkflow, StreamSeed, WorkflowJob, WorkflowSeed } from './workflow'

/**
 * The order matters: the library falls back to the first stream.
 */
export const masterWorkflows: MasterStream[] = [genesis, growth, ops].map(streamOf)

/**
 * Word and tone are taken out of the rest, so they reach the result only inside derived texts: M1
 * and GENESIS give "M1-GENESIS".
 */
function streamOf({ word, tone, workflows, ...stream }: StreamSeed): MasterStream {
  return {
    ...stream,
    code: `${stream.id}-${word}`,
    textColor: `text-${tone}-400`,
    bgColor: `bg-${tone}-950/40`,
    borderColor: `border-${tone}-500/40`,
    workflows: workflows.map(workflowOf),
  }
}

/**
 * Unlisted tasks join the breakdown but not task_codes, as 3.7 does in wf-13. Linked files come
 * from linksTo if given, otherwise from the jobs.
 */
function workflowOf(seed: WorkflowSeed): MasterWorkflow {
  // The default covers only an undefined project. Any other falsy value stays, and the project
  // fields are then left out entirely.
  const { number, name, tagline, icon, color, badge, project = 'tovin', unlistedTasks = [] } = seed
  const scope = seed.departments.join(' ➔ ')
  return {
    id: `wf-${number}`,
    code: `WF-${number}`,
    name,
    tagline,
    icon,
    color,
    badge,
    dept_scope: scope,
    trigger_condition: seed.trigger,
    task_codes: seed.tasks.map(([code]) => code),
    linked_jobs: (seed.linksTo ?? seed.jobs).map(fileOf),
    assigned_agents: seed.agents,
    ...(seed.pipeline && {
      pipeline: seed.pipeline.map(([desk, agent, output], index) => ({ step: index + 1, desk, agent, output })),
    }),
    department_scope: scope,
    purpose: seed.purpose ?? tagline,
    task_breakdown: [...seed.tasks, ...unlistedTasks].map(([code, title, agent, desc]) => ({
      code,
      title,
      agent,
      desc,
    })),
    jobs: seed.jobs.map(jobOf),
    ...(project && { project_id: project, projectName: projects[project].name, projectIcon: projects[project].icon }),
  }
}

function fileOf(id: JobId) {
  return jobPath(jobFiles[id], id)
}

/** Each workflow carries a copy of its own. */
function jobOf(id: JobId): WorkflowJob {
  const job: JobFile = jobFiles[id]
  // Folder, heading and isNumbered are used up here and don't reach the result, while fields such
  // as dept pass through the rest. A version brings path, title and raw_name; a slug brings file.
  // The steps are copied, but other nested values would still be shared with the job files.
  const { folder: _folder, slug, title, version, heading = title, isNumbered, steps, ...rest } = job
  const file = fileOf(id)
  return {
    id,
    name: title,
    ...(version && { path: file, title, raw_name: `Job: ${heading} (v${version})` }),
    ...(slug && { file }),
    ...rest,
    steps: isNumbered ? numbered(steps) : [...steps],
  }
}

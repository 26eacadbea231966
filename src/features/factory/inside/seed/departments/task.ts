/*
 * Turns the short seeds of the department files into the full tasks and groups that the factory
 * works with. A department calls group, which runs each seed through task; keyOf makes the part
 * that the ids of a task and its substeps share. Tasks, gates and substeps all start as pending,
 * and no task has an output document yet.
 */
import type { FactoryTask, FactoryTaskGroup } from '@/wire/factory'

/**
 * A plain string is the title alone; a pair adds a target, which ends up as the metric of the
 * substep.
 */
type Substep = string | [title: string, target: string]

export interface TaskSeed {
  code: string
  title: string
  desc: string
  agent: string
  skills: string[]
  input: string
  /**
   * Codes of tasks, not their ids. They have to stand earlier on the line.
   */
  dependsOn: string[]
  unlocks: string[]
  file: string
  gate: [title: string, approver: string, approverAgentId: string]
  /** The gate stands open: nobody has to pass it. */
  isFree?: boolean
  tdd?: FactoryTask['tddBadge']
  /**
   * At most five, since the letters of their codes run from a to e.
   */
  substeps: Substep[]
}

/**
 * The dot belongs to the prefix, so that a code such as 20.1 would not match. 2.1 gives the key
 * cr1, while 1.4 gives 14.
 */
const creative = '2.'

/** The part of an id that names a task. The second department came to its tasks by its own name. */
const keyOf = (code: string) => (code.startsWith(creative) ? `cr${code.slice(creative.length)}` : code.replace('.', ''))

/**
 * The lists of the seed are handed on without a copy, so a seed must not be shared between two
 * calls.
 */
function task({ code, gate: [title, approver, approverAgentId], substeps, ...seed }: TaskSeed): FactoryTask {
  const key = keyOf(code)
  return {
    id: `t-${key}`,
    code,
    title: seed.title,
    desc: seed.desc,
    status: 'pending',
    ...(seed.tdd && { tddBadge: seed.tdd }),
    assignedAgentId: seed.agent,
    usedSkills: seed.skills,
    inputContract: seed.input,
    dependsOn: seed.dependsOn,
    unlocks: seed.unlocks,
    expectedFile: seed.file,
    outputDoc: null,
    approvalGate: { required: !seed.isFree, title, approver, approverAgentId, status: 'pending' },
    substeps: substeps.map((substep, at) => {
      const [name, metric] = typeof substep === 'string' ? [substep, ''] : substep
      // The id counts from 1 and the code uses letters: the first substep of 1.4 is s-141 with
      // code 1.4a.
      return { id: `s-${key}${at + 1}`, code: code + 'abcde'[at], title: name, status: 'pending', metric }
    }),
  }
}

/**
 * The id must end in the letter of the group, as it is all that the shown code is made from: g-1b
 * gives "Grup B".
 */
export const group = (id: string, title: string, tasks: TaskSeed[]): FactoryTaskGroup => ({
  id,
  code: `Grup ${id.at(-1)!.toUpperCase()}`,
  title,
  tasks: tasks.map(task),
})

/*
 * Runs the in-memory factory without mounting a component and checks its seed data, its task rules
 * and its user flows. Each test creates its own factory, calls its methods as a screen would, and
 * reads the unwrapped state back from the returned object. The clipboard test also replaces
 * browser globals, since the other flows here don't touch them.
 */
import { expect, it, vi } from 'vitest'
import { findTaskByCode, getDownstreamPipeline, getPreFlightTasks, tasksOf } from '@/text/factory/line'
import { createFactory } from './factory'

/**
 * Reduces the downstream pipeline to its codes, so the expected paths can be written as short
 * strings.
 */
const codesFrom = ({ line }: ReturnType<typeof createFactory>, code: string) =>
  getDownstreamPipeline(line, findTaskByCode(line, code)).map((step) => step.code)

it('begins with a whole line: every task names tasks, agents and files that exist', () => {
  const { line, filteredDmsFiles } = createFactory()
  const tasks = line.departments.flatMap(tasksOf)
  const codes = new Set(tasks.map((task) => task.code))
  const agents = new Set(line.agents.map((agent) => agent.id))
  const names = new Set(line.agents.map((agent) => agent.name))
  for (const task of tasks) {
    // Filters for the unknown codes rather than testing a boolean, so a failure prints the broken
    // references.
    expect([...task.dependsOn, ...task.unlocks].filter((code) => !codes.has(code))).toEqual([])
    expect(agents).toContain(task.assignedAgentId)
    // A document is optional, but one that exists must have a known agent's name as author and the
    // file name its task promises.
    if (task.outputDoc)
      expect([names.has(task.outputDoc.author!), task.outputDoc.name]).toEqual([true, task.expectedFile])
  }
  const versions = filteredDmsFiles.flatMap((document) => document.versions!)
  expect(versions.every((version) => names.has(version.author))).toBe(true)
})

it('follows the line to its end', () => {
  const factory = createFactory()
  // The path includes the starting task itself: '7.2' alone yields '7.2'.
  expect(['1.1', '2.6', '6.2', '7.2'].map((code) => codesFrom(factory, code).join(' '))).toEqual([
    '1.1 1.2 1.4 1.5 1.6',
    '2.6 2.7 4.1 4.2 4.3',
    '6.2 7.1 7.2',
    '7.2',
  ])
  expect(getPreFlightTasks(factory.line, findTaskByCode(factory.line, '4.1'))[0]!.status).toBe('waiting_approval')
})

it('sends a task into the drawer and takes its approval there', () => {
  const factory = createFactory()
  const task = findTaskByCode(factory.line, '2.7')!
  factory.openMasterRunner(task)
  // The spaces around the text prove the trimming; the card must hold 'Kısa tut.' without them.
  factory.userPromptInput = '  Kısa tut.  '
  factory.sendDualPromptToChat(task)
  const [card] = factory.chatFeed
  expect(card).toMatchObject({ taskCode: '2.7', userText: 'Kısa tut.', approvalRequired: true })
  // Sending also closes the console and empties the input.
  expect([task.status, factory.masterModalTask, factory.userPromptInput]).toEqual(['running', null, ''])

  // Approval must reach both sides, the task with its gate and the card in the drawer.
  factory.approveFromChat(card!)
  expect([task.status, task.approvalGate?.status, card!.approvalRequired]).toEqual(['done', 'approved', false])
})

it('shows the copied mark only for what was copied', async () => {
  const factory = createFactory()
  factory.openMasterRunner(findTaskByCode(factory.line, '1.1')!)
  // This document offers just enough to create and append an element, and the test expects the
  // copy to count as failed once the clipboard has refused.
  vi.stubGlobal('document', { createElement: () => ({ style: {}, remove() {} }), body: { append() {} } })
  // Refuses the first call and accepts later ones, so one factory shows both outcomes.
  const writeText = vi.fn().mockRejectedValueOnce(new Error('refused')).mockResolvedValue(undefined)
  vi.stubGlobal('navigator', { clipboard: { writeText } })
  await factory.copyMasterPrompt()
  expect(factory.copyFeedback).toBe(false)
  await factory.copyMasterPrompt()
  expect(factory.copyFeedback).toBe(true)
  // Restores the globals so that the stubs don't reach tests that run later.
  vi.unstubAllGlobals()
})

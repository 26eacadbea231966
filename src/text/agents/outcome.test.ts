import { expect, it } from 'vitest'
import { fileOutcome } from './outcome'

const documentOf = (title: string, agentId: string) => ({
  id: title,
  title,
  agentId,
  format: 'MD',
  selectedVersion: '',
  versions: [],
})

it.each([
  ['under the name that it was given', 'Göç', 'Göç'],
  ['else with what its agent has written', 'Yeni', 'Şema'],
])('files what a task has brought %s', (_, dmsDocTitle, expected) => {
  const documents = [documentOf('Şema', 'mete'), documentOf('Göç', 'mete')]
  const department = { documents, liveOutputTitle: '', liveOutputSummary: '' }
  const task = { agentId: 'mete', dmsDocTitle } as Parameters<typeof fileOutcome>[1]
  expect(fileOutcome(department, task).title).toBe(expected)
})

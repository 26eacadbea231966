import { expect, it } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'

it.each([
  ['owner/name', 'https://github.com/owner/name'],
  ['https://example.org/repo', 'https://example.org/repo'],
  [undefined, 'https://github.com/'],
])('finds the source code of a project with the repository %s', (github_repo, address) => {
  const { connections } = createWorkspace(fakeNetwork().network)
  expect(connections.getProjectGithubUrl({ id: 'p', github_repo })).toBe(address)
})

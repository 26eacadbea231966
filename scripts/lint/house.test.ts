import { expect, test } from 'vitest'
import house from './house.js'

type Report = { message: string }

/** What the rule says about one import in a file of `src/`. */
function complaints(file: string, imported: string): string[] {
  const found: string[] = []
  const context = { filename: `/home/src/${file}`, report: ({ message }: Report) => found.push(message) }
  const visitor = house.rules['imports-point-down'].create(context) as Record<string, (node: unknown) => void>
  visitor.Program?.({})
  visitor.ImportDeclaration?.({ source: { value: imported } })
  return found
}

test.each([
  ['features/queue/queue.ts', '@/wire/prompts'],
  ['features/queue/queue.ts', './rules'],
  ['features/queue/QueueList.vue', '@/workspace'],
  ['main/createWorkspace.ts', '@/features/queue/queue'],
  ['pages/yorun/start.ts', '@/ui/layer'],
  ['pages/yorun/start.ts', './cards/deck'],
  ['pages/yorun/start.ts', '@/pages/shared/zoom'],
  ['pages/yorun/start.ts', 'vue'],
])('%s may import %s', (file, imported) => expect(complaints(file, imported)).toEqual([]))

test.each([
  ['features/queue/queue.ts', '@/features/toast/toast'],
  ['features/queue/queue.ts', '@/main/poll'],
  ['ui/layer.ts', '@/features/toast/toast'],
  ['boot/guardian.ts', '@/platform/storage'],
  ['pages/yorun/start.ts', '@/features/toast/toast'],
  ['pages/yorun/start.ts', '@/workspace'],
  ['pages/yorun/start.ts', '@/main/poll'],
  ['pages/yorun/start.ts', '../report/table'],
  ['pages/shared/zoom.ts', '@/pages/yorun/start'],
  ['main/main.ts', '@/pages/yorun/start'],
  ['ui/layer.ts', '@/pages/shared/zoom'],
  ['helpers/all.ts', 'vue'],
])('%s may not import %s', (file, imported) => expect(complaints(file, imported)).toHaveLength(1))

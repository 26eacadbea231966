import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { Directives } from './contract'

export function createTovinDirectivesModule(workspace: Pick<Workspace, 'insideOf'>): Directives {
  const inside = later(async () => workspace.insideOf((await import('./inside')).createDirectives))
  return offer(inside, 'attachPromptDirectivesToUserMsg')
}

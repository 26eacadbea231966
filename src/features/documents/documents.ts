import type { Workspace } from '@/workspace'
import type { Documents } from './contract'
import { createFileActions } from './fileActions'
import { createPromptBox } from './prompt/promptBox'
import { createSpeaking } from './prompt/speaking'
import { createViewing } from './viewing'

export const createTovinDocumentsModule = (workspace: Workspace): Documents => ({
  ...createViewing(workspace),
  ...createPromptBox(workspace),
  ...createSpeaking(workspace),
  ...createFileActions(workspace),
})

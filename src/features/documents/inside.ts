import type { Workspace } from '@/workspace'
import type { DocumentViewer } from './contract'
import { createFileActions } from './fileActions'
import { createPromptFiles } from './prompt/files'
import { createPromptBox } from './prompt/promptBox'
import { createSpeaking } from './prompt/speaking'
import { createViewing } from './viewing'

type Neighbours = Pick<
  Workspace,
  | 'access'
  | 'attachments'
  | 'composer'
  | 'conversations'
  | 'documents'
  | 'projects'
  | 'server'
  | 'toast'
  | 'transcript'
  | 'users'
  | 'voice'
>

/** All that happens in the viewer's window. */
export function createDocumentViewer(workspace: Neighbours): DocumentViewer {
  const documents = { ...workspace.documents } as DocumentViewer
  const surroundings = { ...workspace, documents }
  return Object.assign(
    documents,
    createViewing(surroundings),
    createPromptFiles(surroundings),
    createPromptBox(surroundings),
    createSpeaking(surroundings),
    createFileActions(surroundings),
  )
}

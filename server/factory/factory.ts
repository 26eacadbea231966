import type { DmsDocument } from '../../src/wire/factory.ts'
import type { Company } from '../company.ts'
import { documentsOf } from './documents.ts'
import { createFeatures } from './features.ts'

/** What the software factory keeps: features, and the documents that come of them. */
export function createFactory(company: Pick<Company, 'records' | 'pace' | 'settings' | 'projects'>) {
  const features = createFeatures(company)
  const documents = (projectId: string) => documentsOf(projectId, features.list(projectId))

  /** Finds a document by its path or its name, in whatever project it lies. */
  function findDocument(path: string): { project_id: string; document: DmsDocument } | undefined {
    const isMeant = (document: DmsDocument) => document.path === path || document.name === path
    for (const { id } of company.projects.list()) {
      const document = documents(id.toLowerCase()).find(isMeant)
      if (document) return { project_id: id, document }
    }
    return undefined
  }

  return { features, documents, findDocument }
}

export type Factory = ReturnType<typeof createFactory>

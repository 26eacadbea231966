/*
 * Builds the state modules in the order in which they depend on each other and merges them into
 * one reactive record. The page's root provides it, and components below obtain it by injection.
 */
import { inject, type InjectionKey, provide, reactive } from 'vue'
import type { Server } from '@/platform/server'
import { admittedServer } from '../../../shared/admittedServer'
import { createDesk } from '../seed/desk'
import { createDecisions } from './decisions'
import { createPlace } from './place'
import { createDocumentStore } from './documentStore'
import { createTaskFlow } from './taskFlow'

/** The whole page in one record, which its parts share. Everything in it lives as long as the page. */
export function createSpace(server: Server) {
  const place = createPlace()
  const desk = createDesk(place.projectDepartmentsMap.tovin!)
  const decisions = createDecisions(place, desk)
  const documents = createDocumentStore(place, server)
  const flow = createTaskFlow(place, decisions, desk.activeConversations)
  // reactive unwraps the refs, so components read and set fields without .value. The modules share
  // one namespace, and a name used twice would be taken from the later spread.
  return reactive({ ...place, ...decisions, ...documents, ...flow })
}

type Space = ReturnType<typeof createSpace>
const key: InjectionKey<Space> = Symbol('creation space')

export function provideSpace() {
  const space = createSpace(admittedServer())
  provide(key, space)
  return space
}

/**
 * Works only below a component that called provideSpace. The exclamation mark just quiets the type
 * checker; elsewhere the result is undefined.
 */
export const useSpace = () => inject(key)!

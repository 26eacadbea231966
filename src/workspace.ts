import { effectScope, inject, proxyRefs, type App, type InjectionKey, type ShallowUnwrapRef } from 'vue'
import type { Access } from './features/access/contract'
import type { Agents } from './features/agents/contract'
import type { Attachments } from './features/attachments/contract'
import type { Browsing } from './features/browsing/contract'
import type { Cockpit } from './features/cockpit/contract'
import type { Composer } from './features/composer/contract'
import type { Connections } from './features/connections/contract'
import type { Conversations } from './features/conversations/contract'
import type { Crm } from './features/crm/contract'
import type { Delivery } from './features/delivery/contract'
import type { Directives } from './features/directives/contract'
import type { Documents } from './features/documents/contract'
import type { Factory } from './features/factory/contract'
import type { FileBridge } from './features/fileBridge/contract'
import type { Floor } from './features/floor/contract'
import type { Lab } from './features/lab/contract'
import type { Lightbox } from './features/lightbox/contract'
import type { Menus } from './features/menus/contract'
import type { Notices } from './features/notices/contract'
import type { Overlays } from './features/overlays/contract'
import type { Projects } from './features/projects/contract'
import type { Queue } from './features/queue/contract'
import type { Radar } from './features/radar/contract'
import type { Reading } from './features/reading/contract'
import type { Replies } from './features/replies/contract'
import type { Running } from './features/running/contract'
import type { Screens } from './features/screens/contract'
import type { Shares } from './features/shares/contract'
import type { Snapshot } from './features/snapshot/contract'
import type { CatchingUp } from './features/catchingUp/contract'
import type { Toast } from './features/toast/contract'
import type { Tokens } from './features/tokens/contract'
import type { Transcript } from './features/transcript/contract'
import type { Turns } from './features/turns/contract'
import type { Updates } from './features/updates/contract'
import type { Users } from './features/users/contract'
import type { Viewport } from './features/viewport/contract'
import type { Voice } from './features/voice/contract'
import type { ZipPreview } from './features/zipPreview/contract'
import type { Server } from './platform/server'
import type { Questions } from './ui/layers/questions'

/** All features of the application, by name. They reach each other only through this record, when they are called. */
export interface Features {
  access: Access
  toast: Toast
  questions: Questions
  conversations: Conversations
  composer: Composer
  delivery: Delivery
  turns: Turns
  users: Users
  connections: Connections
  crm: Crm
  factory: Factory
  agents: Agents
  lab: Lab
  radar: Radar
  cockpit: Cockpit
  floor: Floor
  screens: Screens
  menus: Menus
  projects: Projects
  overlays: Overlays
  updates: Updates
  viewport: Viewport
  browsing: Browsing
  running: Running
  snapshot: Snapshot
  reading: Reading
  replies: Replies
  transcript: Transcript
  queue: Queue
  catchingUp: CatchingUp
  tokens: Tokens
  directives: Directives
  attachments: Attachments
  shares: Shares
  fileBridge: FileBridge
  documents: Documents
  zipPreview: ZipPreview
  lightbox: Lightbox
  notices: Notices
  voice: Voice
}

export interface Workspace extends Features {
  server: Server
  /** Brings the workspace up; runs once, when the device has been admitted. */
  start(): Promise<void>
  /** What `create` makes for this workspace: at the first call, then the same record for as long as the page lives. */
  insideOf<Inside extends object>(create: CreateInside<Inside>): Inside
}

/** Makes the part of a feature that only its own screens need. Its file is fetched with them. */
export type CreateInside<Inside extends object> = (workspace: Workspace) => Inside

/** The features as templates and components see them: cells read and written without `.value`. */
export type WorkspaceView = { [Name in keyof Features]: ShallowUnwrapRef<Features[Name]> }

const workspaceKey: InjectionKey<WorkspaceView> = Symbol('workspace')
const insideKey: InjectionKey<Workspace['insideOf']> = Symbol('insides')

const outside = () => new Error('This component stands outside the workspace.')

/** Take features out of it (`const { turns } = useWorkspace()`), but leave their cells in place to keep them live. */
export function useWorkspace(): WorkspaceView {
  const view = inject(workspaceKey)
  if (!view) throw outside()
  return view
}

/** The inside of a feature as its screens see it: `const lab = useInside(createLab)`. */
export function useInside<Inside extends object>(create: CreateInside<Inside>): ShallowUnwrapRef<Inside> {
  const insideOf = inject(insideKey)
  if (!insideOf) throw outside()
  return proxyRefs(insideOf(create))
}

/** Watchers that an inside starts outlive the window that asked for it first. */
export function createInsides(workspace: Workspace): Workspace['insideOf'] {
  const made = new Map<CreateInside<object>, object>()
  return <Inside extends object>(create: CreateInside<Inside>) => {
    const inside = made.get(create) ?? effectScope(true).run(() => create(workspace))!
    made.set(create, inside)
    return inside as Inside
  }
}

export function provideWorkspace(app: App, { server: _server, start: _start, insideOf, ...features }: Workspace) {
  app.provide(insideKey, insideOf)
  const view = Object.fromEntries(Object.entries(features).map(([name, feature]) => [name, proxyRefs(feature)]))
  app.provide(workspaceKey, view as unknown as WorkspaceView)
}

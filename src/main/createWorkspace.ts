import { createTovinAccessModule } from '@/features/access/access'
import { createTovinAgentsModule } from '@/features/agents/agents'
import { createTovinAttachmentsModule } from '@/features/attachments/attachments'
import { createTovinBrowsingModule } from '@/features/browsing/browsing'
import { createTovinCockpitModule } from '@/features/cockpit/cockpit'
import { createTovinComposerModule } from '@/features/composer/composer'
import { createTovinConnectionsModule } from '@/features/connections/connections'
import { createTovinConversationsModule } from '@/features/conversations/conversations'
import { createTovinCrmModule } from '@/features/crm/crm'
import { createTovinDeliveryModule } from '@/features/delivery/delivery'
import { createTovinDirectivesModule } from '@/features/directives/directives'
import { createTovinDocumentsModule } from '@/features/documents/documents'
import { createTovinFactoryModule } from '@/features/factory/factory'
import { createTovinFileBridgeModule } from '@/features/fileBridge/fileBridge'
import { createTovinFloorModule } from '@/features/floor/floor'
import { createTovinLabModule } from '@/features/lab/lab'
import { createTovinLightboxModule } from '@/features/lightbox/lightbox'
import { createTovinMenusModule } from '@/features/menus/menus'
import { createTovinNoticesModule } from '@/features/notices/notices'
import { createTovinOverlaysModule } from '@/features/overlays/overlays'
import { createTovinProjectsModule } from '@/features/projects/projects'
import { createTovinQueueModule } from '@/features/queue/queue'
import { createTovinRadarModule } from '@/features/radar/radar'
import { createTovinReadingModule } from '@/features/reading/reading'
import { createTovinRepliesModule } from '@/features/replies/replies'
import { createTovinRunningModule } from '@/features/running/running'
import { createTovinScreensModule } from '@/features/screens/screens'
import { createTovinSharesModule } from '@/features/shares/shares'
import { createTovinSnapshotModule } from '@/features/snapshot/snapshot'
import { createTovinCatchingUpModule } from '@/features/catchingUp/catchingUp'
import { createTovinToastModule } from '@/features/toast/toast'
import { createTovinTokensModule } from '@/features/tokens/tokens'
import { createTovinTranscriptModule } from '@/features/transcript/transcript'
import { createTovinTurnsModule } from '@/features/turns/turns'
import { createTovinUpdatesModule } from '@/features/updates/updates'
import { createTovinUsersModule } from '@/features/users/users'
import { createTovinViewportModule } from '@/features/viewport/viewport'
import { createTovinVoiceModule } from '@/features/voice/voice'
import { createTovinZipPreviewModule } from '@/features/zipPreview/zipPreview'
import { browserNetwork, createServer, type Network } from '@/platform/server'
import { beginPage } from '@/platform/places'
import { createQuestions } from '@/ui/layers/questions'
import { createInsides, type Workspace } from '@/workspace'
import { startWorkspace } from './start/startWorkspace'

/** Creates every feature. None of them does anything yet: what runs begins in `startPage` and `startWorkspace`. */
export function createWorkspace(network: Network = browserNetwork()): Workspace {
  beginPage()
  const workspace = {} as Workspace
  workspace.server = createServer(network, () => ({
    id: workspace.access.deviceId.value,
    token: workspace.access.deviceToken.value,
    userToken: workspace.users.userToken(),
  }))
  workspace.start = () => startWorkspace(workspace)
  workspace.insideOf = createInsides(workspace)
  workspace.access = createTovinAccessModule(workspace)
  workspace.toast = createTovinToastModule()
  workspace.questions = createQuestions()
  workspace.conversations = createTovinConversationsModule(workspace)
  workspace.composer = createTovinComposerModule(workspace)
  workspace.delivery = createTovinDeliveryModule(workspace, network)
  workspace.turns = createTovinTurnsModule(workspace, async () => {
    const { createChatEvents } = await import('./chatEvents')
    return (texts) => createChatEvents(workspace, texts)
  })
  workspace.users = createTovinUsersModule(workspace)
  workspace.connections = createTovinConnectionsModule(workspace)
  workspace.crm = createTovinCrmModule(workspace)
  workspace.factory = createTovinFactoryModule(workspace)
  workspace.agents = createTovinAgentsModule(workspace)
  workspace.lab = createTovinLabModule(workspace)
  workspace.radar = createTovinRadarModule()
  workspace.cockpit = createTovinCockpitModule(workspace)
  workspace.floor = createTovinFloorModule()
  workspace.screens = createTovinScreensModule(workspace)
  workspace.menus = createTovinMenusModule(workspace)
  workspace.projects = createTovinProjectsModule(workspace)
  workspace.overlays = createTovinOverlaysModule()
  workspace.updates = createTovinUpdatesModule(workspace)
  workspace.viewport = createTovinViewportModule()
  workspace.browsing = createTovinBrowsingModule(workspace, network)
  workspace.running = createTovinRunningModule(workspace)
  workspace.snapshot = createTovinSnapshotModule(workspace)
  workspace.reading = createTovinReadingModule(workspace)
  workspace.replies = createTovinRepliesModule(workspace)
  workspace.transcript = createTovinTranscriptModule(workspace)
  workspace.queue = createTovinQueueModule(workspace)
  workspace.catchingUp = createTovinCatchingUpModule(workspace)
  workspace.tokens = createTovinTokensModule(workspace)
  workspace.directives = createTovinDirectivesModule(workspace)
  workspace.attachments = createTovinAttachmentsModule(workspace)
  workspace.shares = createTovinSharesModule(workspace)
  workspace.fileBridge = createTovinFileBridgeModule(workspace)
  workspace.documents = createTovinDocumentsModule(workspace)
  workspace.zipPreview = createTovinZipPreviewModule(workspace)
  workspace.lightbox = createTovinLightboxModule(workspace)
  workspace.notices = createTovinNoticesModule(workspace)
  workspace.voice = createTovinVoiceModule(workspace)
  return workspace
}

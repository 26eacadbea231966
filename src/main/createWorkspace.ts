import { createTovinAccessModule } from '@/features/access/access'
import { createTovinCockpitModule } from '@/features/cockpit/cockpit'
import { createTovinComposerModule } from '@/features/composer/composer'
import { createTovinConnectionsMergeModule } from '@/features/connections/connections'
import { createTovinConversationsModule } from '@/features/conversations/conversations'
import { createTovinCrmModule } from '@/features/crm/crm'
import { createTovinDeliveryModule } from '@/features/delivery/delivery'
import { createTovinFactoryModule } from '@/features/factory/factory'
import { createTovinFloorModule } from '@/features/floor/floor'
import { createTovinDuviVozModule } from '@/features/lab/lab'
import { createTovinRadarModule } from '@/features/radar/radar'
import { createTovinToastModule } from '@/features/toast/toast'
import { createTovinTurnsModule } from '@/features/turns/turns'
import { createTovinUserRbacModule } from '@/features/users/users'
import { browserNetwork, createServer, type Network } from '@/platform/server'
import type { Workspace } from '@/workspace'
import { startWorkspace } from './startWorkspace'

/** Creates every feature. None of them does anything yet: what runs begins in `startPage` and `startWorkspace`. */
export function createWorkspace(network: Network = browserNetwork()): Workspace {
  const workspace = {} as Workspace
  workspace.server = createServer(network, () => ({
    id: workspace.access.deviceId.value,
    token: workspace.access.deviceToken.value,
  }))
  workspace.start = () => startWorkspace(workspace)
  workspace.access = createTovinAccessModule(workspace)
  workspace.toast = createTovinToastModule()
  workspace.conversations = createTovinConversationsModule(workspace)
  workspace.composer = createTovinComposerModule(workspace)
  workspace.delivery = createTovinDeliveryModule(workspace, network)
  workspace.turns = createTovinTurnsModule(workspace)
  workspace.users = createTovinUserRbacModule(workspace)
  workspace.connections = createTovinConnectionsMergeModule(workspace)
  workspace.crm = createTovinCrmModule(workspace)
  workspace.factory = createTovinFactoryModule()
  workspace.lab = createTovinDuviVozModule()
  workspace.radar = createTovinRadarModule(workspace)
  workspace.cockpit = createTovinCockpitModule(workspace)
  workspace.floor = createTovinFloorModule()
  return workspace
}

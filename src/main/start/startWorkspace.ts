import { nextTick } from 'vue'
import { patiently } from '@/platform/requests/patience'
import type { Workspace } from '@/workspace'
import { holdLastPlace, restoreAfterReload, returnToProject } from './lastPlace'

/** How long the chat waits for what it can do without. */
const PATIENCE_MS = 4000
const READ_SKILLS_AFTER_MS = 1500
const READ_GITHUB_AFTER_MS = 1800
/** Its code comes behind the chat. */
const RESUME_VOICE_AFTER_MS = 1000
const RESUME_LAB_AFTER_MS = 5000

/** Brings the workspace up after the device has been admitted. Each step waits for the one before. */
export async function startWorkspace(workspace: Workspace) {
  const { conversations, notices, projects, users } = workspace
  holdLastPlace(workspace)
  workspace.catchingUp.syncNativeBackgroundState()
  await nextTick()

  // The lock offers them as soon as they are there.
  void users.fetchUsersList()
  if (!users.greeting) await patiently(users.lockUnlessSignedIn(), PATIENCE_MS)
  if (users.isAppSessionLocked.value) void users.offerSignIn()

  workspace.delivery.initChatWs()
  await projects.fetchProjects()
  const snapshot = restoreAfterReload(workspace)
  await returnToProject(workspace, snapshot)

  const target = notices.consumePendingNotificationTarget()
  if (target) {
    notices.preselectNotificationTarget(target)
    await conversations.fetchConversations(false, true)
    await notices.focusNotificationTarget(target)
  } else {
    await conversations.fetchConversations(true)
  }

  if (workspace.access.deviceStatus.value === 'approved') startTheRest(workspace)
  if (users.greeting) workspace.toast.showGuideToast(users.greeting)
}

type Rest = Pick<Workspace, 'connections' | 'lab' | 'shares' | 'users' | 'voice'>

function startTheRest({ connections, lab, shares, users, voice }: Rest) {
  void users.fetchDevices()
  if (!users.skillsList.value.length) setTimeout(users.fetchSkills, READ_SKILLS_AFTER_MS)
  setTimeout(connections.fetchGithubStatus, READ_GITHUB_AFTER_MS)
  setTimeout(voice.resumeVoiceRequests, RESUME_VOICE_AFTER_MS)
  setTimeout(lab.resumeLabChanges, RESUME_LAB_AFTER_MS)
  void shares.consumeWebShareBatchIfPresent()
  void shares.processIncomingShareEvents()
}

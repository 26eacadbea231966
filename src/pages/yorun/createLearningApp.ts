import { createServer, type Network } from '@/platform/server'
import { createDeviceAccess } from './access/deviceAccess'
import { createSignIn } from './access/signIn'
import type { LearningApp } from './learningApp'
import { createLightbox } from './pictures/lightbox'
import { createParentDesk } from './parent/parentDesk'
import { createNavigation } from './places/navigation'
import { createProgressStore } from './progress/progressStore'
import { createReports } from './progress/reports'
import { createQuestionGame } from './questions/questionGame'
import { createRewards } from './rewards/rewards'
import { createToasts } from './frame/toasts'
import { createSettle } from './settle'
import { createSpeech } from './speech/speech'
import { initialState } from './state'
import { createSelfUpdate } from './updates/selfUpdate'

const LONGEST_WAIT_MS = 20_000

/**
 * A dead connection answers nothing for minutes. What asks at every few seconds would then take all of the browser's
 * connections; only a file may take its time.
 */
const impatient = (network: Network): Network => ({
  ...network,
  fetch: (address, request = {}) => {
    const signal = request.body instanceof FormData ? undefined : AbortSignal.timeout(LONGEST_WAIT_MS)
    return network.fetch(address, { ...request, signal: request.signal ?? signal })
  },
})

export function createLearningApp(network: Network, fitSlides = () => {}): LearningApp {
  const app = { state: initialState() } as LearningApp
  app.server = createServer(impatient(network), () => ({ id: app.state.deviceId, token: app.state.deviceToken }))
  app.store = createProgressStore(app)
  app.reports = createReports(app)
  app.toasts = createToasts()
  app.rewards = createRewards(app)
  app.speech = createSpeech(app)
  app.game = createQuestionGame(app)
  app.navigation = createNavigation(app)
  app.device = createDeviceAccess(app)
  app.signIn = createSignIn(app)
  app.updates = createSelfUpdate(app)
  app.parent = createParentDesk(app)
  app.lightbox = createLightbox()
  app.settle = createSettle(app, fitSlides)
  return app
}

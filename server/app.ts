import websocket from '@fastify/websocket'
import fastify from 'fastify'
import { guardRoutes } from './access/guard.ts'
import { accessRoutes } from './access/routes.ts'
import { deviceRoutes } from './access/deviceRoutes.ts'
import { type Api, largestBody } from './api.ts'
import { chatRoutes } from './chat/routes.ts'
import { cockpitRoutes } from './cockpit/routes.ts'
import { type Company, openCompany } from './company.ts'
import { controlRoutes } from './control/routes.ts'
import { conversationRoutes } from './conversations/routes.ts'
import { contactRoutes } from './crm/contacts.ts'
import { messageRoutes } from './crm/messages.ts'
import { factoryRoutes } from './factory/routes.ts'
import { answerFailure, answerUnknownAddress } from './failures.ts'
import { fileRoutes } from './files/routes.ts'
import { labRoutes } from './lab/routes.ts'
import { startHeartbeat } from './live/heartbeat.ts'
import { withNulls } from './live/sockets.ts'
import { compressTexts } from './pages/compression.ts'
import { guardPages } from './pages/guard.ts'
import { pageRoutes } from './pages/routes.ts'
import { preferenceRoutes } from './preferences/routes.ts'
import { projectRoutes } from './projects/routes.ts'
import { queueRoutes } from './queue/routes.ts'
import { reconciliationRoutes } from './reconciliation/routes.ts'
import { recoveryRoutes } from './recovery/routes.ts'
import { releaseRoutes } from './release/routes.ts'
import { endWithLines, refuseRows } from './pipelining.ts'
import { answerRepeats } from './repeats.ts'
import { reportRoutes } from './reports/routes.ts'
import { plantSamples } from './seed/plant.ts'
import type { Settings } from './settings.ts'
import { serviceRoutes } from './connections/connections.ts'
import { skillRoutes } from './skills/routes.ts'
import { guardRights } from './users/forWhom.ts'
import { userRoutes } from './users/routes.ts'
import { voiceRoutes } from './voice/routes.ts'
import { yorunRoutes } from './yorun/routes.ts'

/** A family is a folder with its routes and what they keep. A new one is entered here. */
const families: ((app: Api, company: Company) => void)[] = [
  accessRoutes,
  deviceRoutes,
  userRoutes,
  skillRoutes,
  projectRoutes,
  releaseRoutes,
  recoveryRoutes,
  preferenceRoutes,
  conversationRoutes,
  chatRoutes,
  queueRoutes,
  fileRoutes,
  contactRoutes,
  messageRoutes,
  voiceRoutes,
  yorunRoutes,
  factoryRoutes,
  serviceRoutes,
  reportRoutes,
  cockpitRoutes,
  labRoutes,
  reconciliationRoutes,
  pageRoutes,
]

declare module 'fastify' {
  interface FastifyInstance {
    /** The PINs that open accounts until their users have set some of their own. */
    firstPins(): Record<string, string>
  }
}

/** Of an address that is open to everybody, or that does not exist: what strangers send lies in the memory, too. */
const largestOpenBody = 64 * 1024
const tidyEveryMs = 5 * 60_000
/** A phone that has gone says nothing: what it has begun to send would be kept for ever. */
const longestSilenceMs = 5 * 60_000

/** Makes a server that does not listen yet. Its work begins when it does, and ends when it is closed. */
export async function createServer(settings: Settings) {
  const company = openCompany(settings)
  const app = fastify({
    bodyLimit: largestOpenBody,
    connectionTimeout: longestSilenceMs,
    forceCloseConnections: true,
    ajv: { customOptions: { coerceTypes: false, allErrors: false } },
  })
  app.decorate('firstPins', company.accounts.firstPins)
  acceptEmptyJson(app)
  app.setErrorHandler(answerFailure)
  app.setReplySerializer(withNulls)
  app.setNotFoundHandler(answerUnknownAddress)
  refuseRows(app)
  answerRepeats(app)
  compressTexts(app)
  guardPages(app)
  endWithLines(app)
  await app.register(websocket, {
    options: { maxPayload: 2 * largestBody },
    preClose: (done) => {
      company.sockets.disconnect()
      done()
    },
  })
  if (settings.control) controlRoutes(app, company)
  guardRoutes(app, company)
  guardRights(app, company)
  for (const open of families) open(app, company)

  let stopHeartbeat = () => {}
  let tidying: NodeJS.Timeout | undefined
  app.addHook('onListen', async () => {
    if (!company.records.claim()) {
      console.error(`The folder "${settings.data}" belongs to another server that runs. Choose one with TOVIN_DATA.`)
      process.exitCode = 1
      return app.close()
    }
    if (settings.seed) plantSamples(company)
    company.turns.recover()
    company.starter.startWaiting()
    stopHeartbeat = startHeartbeat(company)
    tidying = setInterval(company.shares.forgetOld, tidyEveryMs)
  })
  app.addHook('onClose', async () => {
    stopHeartbeat()
    clearInterval(tidying)
    company.turns.stop()
    company.records.close()
  })
  return app
}

/** Some requests say that they bring JSON and bring nothing. */
function acceptEmptyJson(app: Api) {
  const parse = app.getDefaultJsonParser('error', 'error')
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (request, body, done) => {
    if (body) parse(request, body as string, done)
    else done(null, undefined)
  })
}

import type { Api } from '../api.ts'
import { forStrangers } from '../users/forWhom.ts'

const ownPaths = /^\/api\/(yorun\/|auth\/(check|register|public-profiles|user-login|user-session)([?]|$))/

/**
 * The tablet's app may open the page from its disk. Such a page has the origin "null", like many others, so it is
 * answered for what the learning app itself asks, and must say in its headers who it is.
 */
export function answerPagesFromDisk(app: Api) {
  app.addHook('onSend', async (request, reply) => {
    if (request.headers.origin !== 'null' || !ownPaths.test(request.url)) return
    reply.headers({
      'access-control-allow-origin': 'null',
      'access-control-allow-headers': 'content-type, x-device-id, x-device-token, x-user-token',
      'access-control-allow-methods': 'GET, POST',
      // By this the page learns the server's time.
      'access-control-expose-headers': 'date',
      'access-control-max-age': '600',
    })
  })
  for (const path of ['/api/yorun/*', '/api/auth/*'])
    app.options(path, { config: forStrangers }, (_request, reply) => reply.code(204).send())
}

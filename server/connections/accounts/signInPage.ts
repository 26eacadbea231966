import { readFileSync } from 'node:fs'
import type { Api } from '../../api.ts'
import { forStrangers } from '../../users/forWhom.ts'

/** Where services send their users to sign in: it plays that part of all of them. */
export const signInPage = '/service-sign-in'

export function signInPageRoutes(app: Api) {
  const page = readFileSync(new URL('signInPage.html', import.meta.url))
  app.get(signInPage, { config: forStrangers }, (_request, reply) =>
    reply.type('text/html; charset=utf-8').header('cache-control', 'no-store').send(page),
  )
}

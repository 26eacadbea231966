import { readFileSync } from 'node:fs'
import { Type } from 'typebox'
import { type Api, Nullable } from '../api.ts'
import type { Company } from '../company.ts'
import { forStrangers } from '../users/forWhom.ts'

const Words = Type.String()
const CrashReport = Type.Object({
  reason: Words,
  stack: Words,
  version_code: Nullable(Type.Number()),
  url: Words,
  user_agent: Words,
})
const reportLimit = 64 * 1024
const shownOfReport = 300

/** These work for everybody and need no part of the application: they are for the time when it does not start. */
export function recoveryRoutes(app: Api, { release }: Company) {
  const consolePage = readFileSync(new URL('console.html', import.meta.url))

  app.get('/recovery', { config: forStrangers }, (_request, reply) =>
    reply.type('text/html; charset=utf-8').header('cache-control', 'no-store').send(consolePage),
  )

  // A reload helps when whole pages are there to be loaded.
  const crash = { config: forStrangers, bodyLimit: reportLimit, schema: { body: CrashReport } }
  app.post('/api/recovery/client-crash', crash, (request) => {
    const { reason, version_code } = request.body
    console.error('A page did not start:', JSON.stringify({ reason: reason.slice(0, shownOfReport), version_code }))
    const isWhole = Boolean(release.current())
    return { healed: isWhole, reload: isWhole }
  })

  app.post('/api/recovery/heal', { config: forStrangers }, (_request, reply) => {
    reply.header('clear-site-data', '"cache"')
    return { healed: Boolean(release.current()) }
  })
}

/*
 * Checks that guardRights, installed before the routes, makes the registration itself throw for an
 * unmarked route, while a marked one passes.
 */
import { expect, test } from 'vitest'
import fastify from 'fastify'
import type { Api } from '../api.ts'
import type { Company } from '../company.ts'
import { forEverybody, guardRights } from './forWhom.ts'

test('a route that does not say for whom it is keeps the server from starting', () => {
  const app = fastify() as unknown as Api
  guardRights(app, {} as Company)
  app.get('/api/said', { config: forEverybody }, () => ({}))
  expect(() => app.get('/api/unsaid', () => ({}))).toThrow('GET /api/unsaid does not say for whom it is.')
})

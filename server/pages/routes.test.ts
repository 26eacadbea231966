import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { createDevice } from '../../tests/support/serverDevice.ts'
import { startServer } from '../../tests/support/startServer.ts'

test('a page answers under its name, with and without its ending, and design pages also under /static', async () => {
  const pages = await mkdtemp(join(tmpdir(), 'tovin-pages-'))
  await mkdir(join(pages, 'designs'))
  await mkdir(join(pages, 'yorun'))
  await writeFile(join(pages, 'designs/pano.html'), 'pano')
  await writeFile(join(pages, 'yorun/index.html'), 'yorun')
  const server = await startServer({ pages })
  const answer = async (address: string) => {
    const reply = await fetch(server.url + address)
    return reply.ok ? reply.text() : reply.status
  }

  expect(await Promise.all(['/yorun', '/yorun/'].map(answer))).toEqual(['yorun', 'yorun'])
  const designs = ['/designs/pano', '/designs/pano.html', '/static/designs/pano', '/static/designs/pano.html']
  expect(await Promise.all(designs.map(answer))).toEqual(designs.map(() => 'pano'))
  expect(await Promise.all(['/static/yorun', '/designs/none'].map(answer))).toEqual([404, 404])

  const phone = createDevice(server)
  await phone.register()
  const view = (path: string) => phone.ask('GET', `/api/file-view?path=${path}`)
  expect((await view('/static/designs/pano')).body).toMatchObject({
    is_html: true,
    content: 'pano',
    static_url: '/designs/pano.html',
  })
  expect((await view('/designs/../yorun/index')).status).toBe(404)
  await server.close()
  await rm(pages, { recursive: true })
})

import { readdir } from 'node:fs/promises'
import path from 'node:path'
import sharp from 'sharp'
import type { Plugin } from 'vite'

const WIDTH = 960

/**
 * Serves the drawings of a folder as photographs, `x.svg` as `x.jpg`: under such names they are asked for, and packed
 * into the tablet's app.
 */
export function drawnPictures(folder: string, address: string): Plugin {
  const draw = (name: string) =>
    sharp(path.join(folder, `${name}.svg`))
      .resize(WIDTH)
      .flatten()
      .jpeg({ quality: 82, mozjpeg: true })
      .toBuffer()
  return {
    name: 'tovin:drawn-pictures',
    async generateBundle() {
      const names = (await readdir(folder)).map((file) => path.parse(file).name)
      const drawn = names.map(async (name) =>
        this.emitFile({ type: 'asset', fileName: `${address}/${name}.jpg`, source: await draw(name) }),
      )
      await Promise.all(drawn)
    },
    configureServer({ middlewares }) {
      middlewares.use(`/${address}`, async (request, response, next) => {
        const name = /^\/(\w+)\.jpg/.exec(request.url ?? '')?.[1]
        const picture = name && (await draw(name).catch(() => null))
        if (picture) response.setHeader('content-type', 'image/jpeg').end(picture)
        else next()
      })
    },
  }
}

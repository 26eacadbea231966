import { expect, test } from '@playwright/test'
import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import { fileURLToPath, pathToFileURL } from 'node:url'
import { build } from 'vite'
import { inOneFile } from '../../scripts/build/inOneFile.ts'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))

test('a page in one file starts from a disk with its late parts, pictures and fonts', async ({ page }) => {
  const root = here('../support/pageFromDisk')
  const outDir = test.info().outputPath('dist')
  const plugins = () => [vue(), ...tailwindcss()]
  await build({
    configFile: false,
    logLevel: 'silent',
    root,
    resolve: { alias: { '@': here('../../src') } },
    plugins: [...plugins(), inOneFile({ 'alone/page': `${root}/index.html` }, plugins)],
    build: { outDir },
  })

  const requests: string[] = []
  page.on('request', (request) => requests.push(request.url()))
  const address = pathToFileURL(`${outDir}/alone/page.html`).href
  await page.goto(address)
  await expect(page.getByRole('heading', { name: 'Diskten açıldı' })).toHaveCSS('padding-top', '37px')
  await expect(page.getByAltText('Tovin')).toHaveJSProperty('naturalWidth', 192)
  expect(await page.evaluate(() => document.fonts.load('16px "Inter Variable"').then((faces) => faces.length))).toBe(1)
  expect(requests.filter((url) => !url.startsWith('data:'))).toEqual([address])
})

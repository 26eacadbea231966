import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig, type ResolveModulePreloadDependenciesFn } from 'vite'
import { bareIcons } from './scripts/build/bareIcons.ts'
import { compressed } from './scripts/build/compressed.ts'
import { drawnPictures } from './scripts/build/drawnPictures.ts'
import { laterIcons, sharedStart } from './scripts/build/sharedStart.ts'
import { startSize } from './scripts/build/startSize.ts'
import { registeredOnce } from './scripts/build/registeredOnce.ts'
import { inlineScript } from './scripts/build/inlineScript.ts'
import { inOneFile } from './scripts/build/inOneFile.ts'
import { pageFiles } from './scripts/build/pageFiles.ts'
import { release } from './scripts/build/release.ts'
import { stylesBelow } from './scripts/build/stylesBelow.ts'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const server = `http://127.0.0.1:${process.env.TOVIN_PORT ?? 8137}`

/** Pages that must also start from a disk, without a server: `yorun/index` is `pages/yorun/index.html`. */
const fromDisk = ['yorun']

/**
 * The main page's first script would list every file that any tool may need. It names only what it asks for itself; that
 * brings its own scripts along, one step later, but not its styles.
 */
const namedAhead: ResolveModulePreloadDependenciesFn = (_file, needed, { hostId, hostType }) =>
  hostType === 'js' && /\bindex-/.test(hostId) ? needed.filter((file) => file.endsWith('.css')) : needed

const pages = Object.entries(pageFiles(here('pages')))
const isFromDisk = ([name]: [string, string]) => fromDisk.includes(name)
const served = pages.filter((page) => !isFromDisk(page))

export default defineConfig({
  root: here('pages'),
  publicDir: here('public'),
  resolve: {
    alias: [
      { find: '@', replacement: here('src') },
      { find: '/src', replacement: here('src') },
      // With its lists of tags to itself: otherwise they would lie in the file with which the chat starts.
      {
        find: '@vue/compiler-dom',
        replacement: here('node_modules/@vue/compiler-dom/dist/compiler-dom.esm-browser.prod.js'),
      },
      { find: '../createLucideIcon.mjs', replacement: here('src/ui/createIcon.ts') },
    ],
  },
  plugins: [
    vue(),
    tailwindcss(),
    bareIcons(),
    inlineScript('boot guardian', here('src/boot/guardian.ts')),
    inlineScript('first questions', here('src/boot/firstQuestions.ts')),
    inlineScript('offline page', here('src/pages/offline/offline.ts')),
    stylesBelow('style sheets'),
    release(here('src/config/release.json')),
    inOneFile(Object.fromEntries(pages.filter(isFromDisk)), () => [vue(), ...tailwindcss()]),
    drawnPictures(here('src/pages/yorun/pictures/drawings'), 'yorun/cards'),
    registeredOnce('index'),
    compressed(),
    startSize('index'),
  ],
  build: {
    outDir: here('dist'),
    emptyOutDir: true,
    target: 'es2022',
    assetsInlineLimit: 0,
    modulePreload: { polyfill: false, resolveDependencies: namedAhead },
    chunkSizeWarningLimit: 600, // what counts is the compressed size, which `npm run bench` measures
    rolldownOptions: {
      checks: { bundlerTimings: false },
      input: Object.fromEntries(served),
      output: {
        codeSplitting: {
          groups: [
            sharedStart(
              here('pages/index.html'),
              served.map(([, file]) => file),
            ),
            laterIcons,
          ],
        },
      },
    },
  },
  server: {
    fs: { allow: [here('.')] },
    proxy: {
      '^/(api|scripts|share-target|recovery|company-map|nu-sol)(/|$)': server,
      '^/[^/]+\\.apk$': server,
      '/ws': { target: server, ws: true },
    },
  },
})

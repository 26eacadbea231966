import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vite'
import { compressed } from './scripts/build/compressed.ts'
import { release } from './scripts/build/release.ts'
import { inlineScript } from './scripts/build/inlineScript.ts'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const server = `http://127.0.0.1:${process.env.TOVIN_PORT ?? 8137}`

export default defineConfig({
  root: here('pages'),
  publicDir: here('public'),
  resolve: { alias: { '@': here('src') } },
  plugins: [
    vue(),
    tailwindcss(),
    inlineScript('boot guardian', here('src/boot/guardian.ts')),
    inlineScript('offline page', here('src/offline/offline.ts')),
    release(here('src/config/release.json')),
    compressed(),
  ],
  build: {
    outDir: here('dist'),
    emptyOutDir: true,
    target: 'es2022',
    assetsInlineLimit: 0,
    modulePreload: { polyfill: false },
    chunkSizeWarningLimit: 600, // what counts is the compressed size, which `npm run bench` measures
    rolldownOptions: { input: { index: here('pages/index.html'), offline: here('pages/offline.html') } },
  },
  server: {
    fs: { allow: [here('.')] },
    proxy: {
      '^/(api|scripts|share-target|recovery|company-map|pendro-creation-space|nu-sol)(/|$)': server,
      '^/[^/]+\\.apk$': server,
      '/ws': { target: server, ws: true },
    },
  },
})

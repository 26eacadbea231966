import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

export default defineConfig({
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  test: {
    include: ['{src,server,tests,scripts}/**/*.test.ts'],
    environment: 'node',
    // Newer releases of Node have a storage of their own, which stands before the page's.
    execArgv: process.allowedNodeEnvironmentFlags.has('--no-experimental-webstorage')
      ? ['--no-experimental-webstorage']
      : [],
    // A click on a link would really ask for its address.
    environmentOptions: { happyDOM: { settings: { navigation: { disableChildPageNavigation: true } } } },
    setupFiles: ['./tests/support/endTimers.ts', './tests/support/patience.ts'],
    // How long to wait before giving up. A passing test never waits so long, also on a busy machine.
    testTimeout: 60_000,
    hookTimeout: 60_000,
  },
})

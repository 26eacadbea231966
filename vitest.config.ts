import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

export default defineConfig({
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  test: {
    include: ['{src,server,tests,scripts}/**/*.test.ts'],
    environment: 'node',
    setupFiles: './tests/support/endTimers.ts',
    // The first test of a file waits for code that a busy machine takes its time to prepare.
    testTimeout: 30_000,
  },
})

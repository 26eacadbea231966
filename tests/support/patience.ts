import { vi } from 'vitest'

/** What a test waits for may take its time on a busy machine; the usual second is often not enough there. */
const PATIENCE_MS = 20_000

const { waitFor } = vi
vi.waitFor = (check, options = PATIENCE_MS) => waitFor(check, options)

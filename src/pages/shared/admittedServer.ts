import { storedPair } from '@/platform/devicePair'
import { USER_TOKEN } from '@/platform/lockRules'
import { browserNetwork, createServer } from '@/platform/server'
import { localStore } from '@/platform/storage'

/** The company's server, asked as the device that the workspace was admitted with: these pages have no way in of their own. */
export const admittedServer = () =>
  createServer(browserNetwork(), () => ({ ...storedPair(), userToken: localStore.read(USER_TOKEN) ?? '' }))

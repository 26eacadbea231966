import { browserNetwork, createServer } from '@/platform/server'
import { localStore } from '@/platform/storage'

/** The company's server, asked as the device that the workspace was admitted with: these pages have no way in of their own. */
export const admittedServer = () =>
  createServer(browserNetwork(), () => ({
    id: localStore.read('tovin_device_id') ?? '',
    token: localStore.read('tovin_device_token') ?? '',
  }))

import { storedPair } from '@/platform/devicePair'
import { browserNetwork, createServer } from '@/platform/server'

/** The company's server, asked as the device that the workspace was admitted with: these pages have no way in of their own. */
export const admittedServer = () => createServer(browserNetwork(), storedPair)

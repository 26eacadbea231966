import { createServer } from './app.ts'
import { settingsFrom } from './settings.ts'

const explanations: Record<string, (port: number) => string> = {
  EADDRINUSE: (port) => `Port ${port} is taken. Stop the program that uses it, or choose another one with TOVIN_PORT.`,
  EACCES: (port) => `Port ${port} may not be used here. Choose another one with TOVIN_PORT.`,
}

// What goes wrong beside all requests is told here, and ends nobody's work.
process.on('uncaughtException', (error) => console.error(error))

try {
  const settings = settingsFrom(process.env)
  const app = await createServer(settings)
  for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => void app.close())
  app.addHook('onListen', async () => {
    const address = app.server.address()
    if (!address || typeof address !== 'object') return
    const { orvel, ...family } = app.firstPins()
    const told = Object.entries(family).map(([name, pin]) => `${name} ${pin}`)
    console.log(`Tovin: http://localhost:${address.port}${orvel ? ` (orvel, PIN: ${orvel})` : ''}`)
    console.log(`Yorun: http://localhost:${address.port}/yorun${told.length ? ` (PIN: ${told.join(', ')})` : ''}`)
  })
  await app.listen({ host: settings.host, port: settings.port }).catch(async (error) => {
    await app.close()
    throw error
  })
} catch (error) {
  const { code = '', message } = error as NodeJS.ErrnoException
  console.error(explanations[code]?.(settingsFrom(process.env).port) ?? message)
  process.exitCode = 1
}

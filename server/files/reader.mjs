/* The server's own start teaches only its main thread to read TypeScript. */
import { register } from 'tsx/esm/api'

register()
await import('./reader.ts')

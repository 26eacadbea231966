import type { Plugin } from 'vite'

/** What `@lucide/vue` says of an icon beside its drawing. Each part has a random key, which no compression makes smaller. */
const besides = /(?:name|key): "[^"]*",?|size: \d+,|aliases: \[[^\]]*\]/g

/** Leaves of the icons what `src/ui/createIcon.ts` draws. */
export function bareIcons(): Plugin {
  return {
    name: 'tovin:bare-icons',
    apply: 'build',
    transform: {
      filter: { id: /@lucide\/vue\/.*\/icons\/[\w-]+\.mjs$/ },
      handler: (code) => ({ code: code.replace(besides, ''), map: null }),
    },
  }
}

import { runsInShell } from '@/platform/device'

/** The shell gives its bridge to every frame: there, a stranger's scripts could listen and read the clipboard. */
export const runsStrangersScripts = () => !runsInShell()

/** What a page in a frame may do. A stranger's scripts reach neither this page nor what it has stored. */
export const sandboxOf = (runsScripts: boolean) =>
  `allow-forms allow-popups${runsScripts ? ' allow-scripts allow-modals' : ''}`

import type { FileBridge } from './contract'

export function createTovinFileBridgeModule(): FileBridge {
  return {}
}

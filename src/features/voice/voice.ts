import type { Voice } from './contract'

export function createTovinVoiceEngineModule(): Voice {
  return {}
}

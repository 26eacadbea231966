import type { Projects } from './contract'

export function createTovinProjectsModule(): Projects {
  return {}
}

import { ref } from 'vue'
import type { Radar } from './contract'

export const createTovinRadarModule = (): Radar => ({ showRadarModal: ref(false), activeRadarInsight: ref(null) })

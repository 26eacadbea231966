import { ref } from 'vue'
import type { Factory } from './contract'

export const createTovinFactoryModule = (): Factory => ({
  showFactoryModal: ref(false),
  showFactoryDmsModal: ref(false),
  showFactoryApprovalsModal: ref(false),
  showFactoryCommsModal: ref(false),
  factorySelectedProject: ref('tovin'),
  activeDepartmentDetailId: ref(null),
  activeTaskConfigCard: ref(null),
  activeTaskDmsContext: ref(null),
})

import type { Ref } from 'vue'

/** The software factory: which of its layers are open, and the project that it works on. */
export interface Factory {
  showFactoryModal: Ref<boolean>
  showFactoryDmsModal: Ref<boolean>
  showFactoryApprovalsModal: Ref<boolean>
  showFactoryCommsModal: Ref<boolean>
  /** The project's id in lower case. */
  factorySelectedProject: Ref<string>
  /** The factory's own way back, while its window stands on the page. */
  factoryModalInstance: Ref<{ canGoBack(): boolean; goBack(): void } | null>
  /** Opens the factory on the selected project. */
  openFactoryModal(): void
  /** The same, at the project's documents. */
  openFactoryDmsModal(): void
  /** The window begins at the documents, the next time it is opened. */
  opensAtDocuments: Ref<boolean>
  /** One step back inside the factory; false when there is none left. */
  stepBackInFactory(): boolean
  /** Closes the factory and all that is open inside it. */
  closeFactoryModalSafe(event?: Event): void
  /** Takes away what would hide the page, because the owner goes on elsewhere. */
  stepAside(): void
  /** The department whose detail is shown. */
  activeDepartmentDetailId: Ref<string | null>
  /** The task whose card lies over the chat, and the document that the task works on. */
  activeTaskConfigCard: Ref<object | null>
  activeTaskDmsContext: Ref<object | null>
}

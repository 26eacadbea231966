import type { Ref } from 'vue'
import type { TaskPlace } from '@/text/factory/taskPlace'
import type { Conversation } from '@/wire/conversations'
import type { PromptPlace } from '../composer/contract'

/** A conversation that was looked for. */
export interface FoundConversation {
  one: Conversation
  /** There was none yet. */
  isNew: boolean
}

/** The software factory: whether it is open, the project that it works on, and where its tasks are talked about. */
export interface Factory {
  showFactoryModal: Ref<boolean>
  /** The project that the factory and its agents work on: its id in lower case. */
  factorySelectedProject: Readonly<Ref<string>>
  workOn(projectId: string): void
  /** This page takes a feature from one step to the next, also while the factory is closed. */
  isSprintRunning: Ref<boolean>
  /** The factory's own way back, while its window stands on the page. */
  factoryModalInstance: Ref<{ canGoBack(): boolean; goBack(): void } | null>
  /** The conversation of a task or an agent. It is begun where there is none. */
  findTaskConversation(wanted: TaskPlace): Promise<FoundConversation>
  /** Brings it on screen. Resolves when its transcript is there; a prompt need not wait for that. */
  showTaskConversation(found: FoundConversation): Promise<void>
  /** The conversation of a task, for a prompt that is on its way there. Comes on screen if its sender still is there. */
  conversationFor(wanted: TaskPlace, mayTakeAlong: () => boolean): Promise<PromptPlace>
  /** Opens the factory on the selected project. */
  openFactoryModal(): void
  /** One step back inside the factory; false when there is none left. */
  stepBackInFactory(): boolean
  /** Closes the factory, and its agents with all that is open there. */
  closeFactoryModalSafe(event?: Event): void
  /** Takes away what would hide the page, its agents' windows too, because the owner goes on elsewhere. */
  stepAside(): void
  /** From now on, the factory follows the selected project. */
  startFactory(): void
}

import type { ComputedRef, Ref } from 'vue'
import type { Attachment } from '@/wire/attachments'
import type { Prompt, PromptOutcome, PromptPlace } from '../composer/contract'

export interface CrmContact {
  id: string
  full_name?: string
  phone?: string
  email?: string
  company?: string
  avatar_url?: string
  preferred_channel?: string
  /** A language code, or "auto". */
  language?: string
  project_id?: string
  /** The conversation in which this contact is talked about now. */
  crm_conversation_id?: string
  linked_conversations?: { conversation_id: string }[]
}

/** A task of the focus room. */
export interface ZenTask {
  id: string
  title?: string
  project_id?: string
  work_mode?: string
  scheduled_date?: string
  scheduled_start_time?: string
  checklist?: { text?: string; done?: boolean; action_type?: string }[]
}

/** What the CRM screen names when it wants a chat; without a contact, the project's command hub is meant. */
export interface CrmTarget {
  contact?: CrmContact | null
  projectId?: string
}

export interface TaskPrompt {
  task?: ZenTask | null
  prompt?: string
  attachments?: Attachment[]
  projectId?: string
}

/**
 * Stands between the page and the two screens that come from outside, CRM and tasks. What is asked there about a
 * contact goes into that contact's own conversation, what is asked about a task into the one focus room; neither ends
 * up in whatever conversation happens to be open.
 */
export interface Crm {
  activeCrmContact: Ref<CrmContact | null>
  activeZenTask: Ref<ZenTask | null>
  /** Badges of the two screens. */
  crmDueCount: Ref<number>
  tasksPendingCount: Ref<number>
  /** Each rise makes the CRM screen read its reminders again, or the tasks screen its tasks. */
  crmReminderPingCounter: Ref<number>
  tasksRefreshCounter: Ref<number>
  /** Each new record brings a contact, or a task, into focus. */
  crmFocusContactRequest: Ref<{ contactId: string; projectId: string | null; nonce: number } | null>
  zenFocusTaskRequest: Ref<{ taskId: string | null; ts: number } | null>
  crmContactsDirectory: Ref<CrmContact[]>
  /** Reads the directory once; again only when forced. */
  fetchCrmContactsDirectory(force?: boolean): Promise<void>

  /** The page has mounted: the composer may move. */
  isPromptDockMounted: Ref<boolean>
  /** Where the composer stands while the CRM screen is shown; null leaves it in the chat. */
  sharedPromptDockTarget: ComputedRef<HTMLElement | null>

  openCrmContactChat(target: CrmTarget): Promise<void>
  handleCrmPromptSend(payload: CrmTarget & { prompt?: string }): Promise<void>
  handleCrmVoicePrompt(target: CrmTarget): Promise<void>
  handleCrmToast(message: string): void
  openZenRoomChat(): Promise<void>
  handleTaskPromptSend(payload: TaskPrompt): Promise<void>
  handleZenVoicePrompt(): Promise<void>
  handleTasksToast(payload: string | { message?: string }): void

  /** One of the two screens is shown: what is written in the composer goes into a conversation of theirs. */
  isComposerShared: ComputedRef<boolean>
  /** That conversation, as far as it is known before something is sent there. */
  sharedConversation(): string | null
  /** Sends what was written there, with what precedes it on that screen. */
  sendFromSharedTab(prompt: Prompt): Promise<PromptOutcome>
  /** Opens the conversation for a prompt that is on its way. It comes on screen if the prompt's sender still is there. */
  conversationFor(wanted: CrmTarget & { isFocusRoom?: boolean }, mayTakeAlong: () => boolean): Promise<PromptPlace>
}

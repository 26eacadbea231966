import type { ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '@/features/attachments/contract'
import type { Prompt } from '../contract'
import type { Draft } from '../field/draft'
import { joinTexts, keepDraft } from './keptPrompts'
import { tellSent } from './sentDrafts'
import { uploadAlert } from './steps'
import type { Sending } from './sendPrompt'

type Neighbours = Pick<
  Workspace,
  | 'attachments'
  | 'composer'
  | 'conversations'
  | 'crm'
  | 'replies'
  | 'running'
  | 'screens'
  | 'shares'
  | 'snapshot'
  | 'voice'
>

/** What the composer held when the user pressed. */
interface Content {
  text: string
  attachments: AttachedFile[]
  reply: ReplyTo | null
  /** It stood in the card for spoken drafts. */
  isVoice: boolean
}

const REPEAT_GUARD_MS = 800

/** Turns what the composer holds into a prompt, and gives it back when that prompt cannot leave. */
export function createSubmission(workspace: Neighbours, draft: Draft, { sendPrompt, whileSending }: Sending) {
  let lastSendTimestamp = 0
  /** What has come back before, at the beginning of the field. */
  let returned = ''

  const isEditing = () =>
    Boolean(workspace.composer.editingQueuedMessage.value ?? workspace.composer.editingPromptMessage.value)

  async function sendMessage(conversationId?: string | null) {
    const { composer } = workspace
    const now = Date.now()
    if (now - lastSendTimestamp < REPEAT_GUARD_MS) return
    lastSendTimestamp = now
    composer.showQueuedActions.value = false
    if (isEditing()) return composer.saveEditedPrompt()
    if (composer.isSending.value && !conversationId) return
    await submit('send', conversationId)
  }

  async function handleQueueAction(action: 'queue' | 'append', conversationId?: string | null) {
    const { composer } = workspace
    composer.showQueuedActions.value = false
    if (isEditing() && action === 'queue') return composer.saveEditedPrompt()
    await submit(action, conversationId)
  }

  async function submit(how: NonNullable<Prompt['how']>, conversationId?: string | null) {
    if (workspace.shares.holdsPromptBack()) return
    const content = takeContent(conversationId)
    if (!content) return
    const forget = keepDraft(content)
    tellSent(content)
    const { text, attachments, reply, isVoice } = content
    const prompt: Prompt = { text, attachments, replyTo: reply, isVoice }
    const { outcome, detail } = isOnSharedTab()
      ? await whileSending(() => sendToSharedTab(prompt, how))
      : await sendPrompt({ ...prompt, conversationId, how })
    if (outcome === 'refused') takeBack(prompt)
    // A tab that has begun during the upload has found the kept copy.
    else tellSent(content)
    forget()
    if (detail) uploadAlert(detail)
  }

  function takeContent(conversationId?: string | null): Content | null {
    const { attachments, composer, replies, snapshot, voice } = workspace
    const reply = replies.replyingToMessage.value
    const content = {
      text: draft.readDraft(),
      attachments: [...attachments.attachedFiles.value],
      reply: reply && { ...reply },
      isVoice: voice.voiceDraftCardOpen.value,
    }
    if (!content.text && !content.attachments.length) return null
    composer.markToolbarInteraction(0)
    // An input method finishes its word when the field is left: the field is emptied after that.
    draft.chatTextarea.value?.blur()
    if (isEditing()) {
      composer.cancelEditPrompt()
      return content
    }
    snapshot.clearComposerReplyDraft(conversationId)
    attachments.attachedFiles.value = []
    voice.closeVoiceDraft()
    draft.setDraft('')
    return content
  }

  function takeBack({ text, attachments = [], replyTo = null }: Prompt) {
    // An edit has the field now. The words wait for the next start of the page.
    if (isEditing()) return void keepDraft({ text, attachments, reply: replyTo })
    const written = draft.inputPrompt.value
    if (!written.startsWith(returned)) returned = ''
    const behind = written.slice(returned.length).trimStart()
    returned = joinTexts(returned, text)
    draft.setDraft(joinTexts(returned, behind))
    workspace.attachments.attachedFiles.value.unshift(...attachments)
    workspace.replies.replyingToMessage.value ??= replyTo
    if (text.trim()) draft.keepWhileInField(text.trim())
  }

  // The CRM and the tasks screen use this composer, too. Their prompts go into conversations of their own.

  const isOnSharedTab = () => ['crm', 'tasks'].includes(workspace.screens.activeMainScreen.value)

  async function sendToSharedTab(prompt: Prompt, how: Prompt['how']) {
    const { crm, running, screens } = workspace
    const screen = screens.activeMainScreen.value
    const needsContext = prompt.text !== '' || how === 'send'
    const text = needsContext ? withContext(prompt.text, await crm.buildSharedTabContextPrefix(screen)) : ''
    const conversationId = await crm.resolveSharedTabTargetSession(screen)
    const isUnderWay = running.runsIn(conversationId)
    return sendPrompt({
      ...prompt,
      text,
      conversationId,
      how: isUnderWay ? how : 'send',
      ignoresOtherConversations: conversationId !== null,
    })
  }

  return { takeBack, sendMessage, handleQueueAction }
}

const hasContext = (text: string) => text.startsWith('[CRM ') || text.startsWith('[Zen Odası')

const withContext = (text: string, prefix: string) => (hasContext(text) ? text : (prefix + text).trim())

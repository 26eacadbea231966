import { askForPermission, showBrowserNotice } from '@/platform/browserNotices'
import { createTellingInOneTab } from '@/platform/inOneTab'
import { shell } from '@/platform/shell'
import { isImageIcon } from '@/text/icons'
import type { Workspace } from '@/workspace'
import type { Audio } from './audio'
import { createChime } from './chime'
import type { NoticeContext, NotificationFeedItem, Notices } from '../contract'
import { noticeIdOf } from './noticeId'
import { isUntold, summarizePromptToTwoWords } from './topic'
import { createWording, type NotificationContent } from './wording'

type Neighbours = Pick<Workspace, 'catchingUp' | 'conversations' | 'notices' | 'projects' | 'server'>

type Raising = Pick<
  Notices,
  'showOrUpdateResponseNotification' | 'notifyAgentQuestion' | 'notifyAgentDecision' | 'clearChatNotification'
>

/** So much of a text tells whether it was announced before. */
const KEY_TEXT_LENGTH = 60
const REMEMBERED_KEYS = 50
/** The phone's notice of an answer whose conversation is not known. */
const ANY_CHAT_NOTICE = 1001

/** An agent turns to the owner. */
const appeals = {
  question: {
    keyPrefix: 'q',
    suffix: 'Ajan Soru Soruyor ❓',
    untoldText: 'Ajan sizden bir karar veya yanıt bekliyor.',
    tag: '[NOTIFY AGENT QUESTION ERR]',
  },
  decision: {
    keyPrefix: 'd',
    suffix: 'Karar Alındı ⚖\uFE0F',
    untoldText: 'Ajan tarafından kritik bir karar alındı.',
    tag: '[NOTIFY AGENT DECISION ERR]',
  },
}

/** Says each thing once: on the phone, in the browser and with a chime. */
export function createRaising(
  workspace: Neighbours,
  audio: Audio,
  addToFeed: (item: Omit<NotificationFeedItem, 'id' | 'timestamp' | 'isRead'>) => void,
): Raising {
  const buildPhoneNotificationPayload = createWording(workspace)
  const inOneTab = createTellingInOneTab()
  const chime = createChime(audio.awake)
  /** Answers that were announced since the owner last turned to the chat. */
  const announcedAnswers = new Set<string>()
  const announced: Record<keyof typeof appeals, string[]> = { question: [], decision: [] }

  function dispatchPhoneNotification(content: NotificationContent, key: string) {
    const { notifTitle, notifBody, targetPayload, projLogoUrl } = content
    askForPermission()
    const args = [noticeIdOf(key), notifTitle, notifBody, targetPayload, projLogoUrl] as const
    shell.call('showChatNotification', [...args], 'PHONE NOTIFY ERR')
  }

  function dispatchWebBrowserNotification({ notifTitle, notifBody, targetPayload, projLogoUrl }: NotificationContent) {
    void chime()
    const picture = isImageIcon(projLogoUrl) ? projLogoUrl : '/project-icons/tovin.png'
    const options = {
      body: notifBody,
      icon: picture,
      badge: picture,
      tag: `tovin-chat-${Date.now()}`,
      renotify: true,
      silent: false,
      vibrate: [120, 60, 180],
      data: { targetPayload },
    }
    void showBrowserNotice(notifTitle, options, () => void workspace.notices.focusNotificationTarget(targetPayload))
  }

  function showOrUpdateResponseNotification(
    promptText: string,
    messageId: string | null,
    responseText: string,
    context: NoticeContext,
  ) {
    try {
      shell.call('markNativeNotifiedAt', [context.finishedAt || workspace.server.now() / 1000])
      workspace.catchingUp.syncNativeBackgroundState(false)
      const conversationId = context.conversationId || workspace.conversations.activeConversationId.value
      const key = `${conversationId ?? ''}::${messageId ?? ''}::${responseText.slice(0, KEY_TEXT_LENGTH)}`
      if (messageId && announcedAnswers.has(key)) return
      announcedAnswers.add(key)

      const given = context.promptTopic?.trim()
      const topic = given && !isUntold(given) ? given : summarizePromptToTwoWords(promptText, responseText)
      const content = buildPhoneNotificationPayload({ ...context, messageId, promptText }, topic, 'Yanıtlandı')
      // In another tab the prompt may have another id. The end of its turn is the same in all.
      const { finishedAt } = context
      const what = `${conversationId} ${finishedAt ? finishedAt.toFixed(1) : responseText.slice(0, KEY_TEXT_LENGTH)}`
      const happenedAt = finishedAt ? workspace.server.deviceTime(finishedAt) : Date.now()
      // A later answer of the conversation replaces this notice, on the phone too.
      dispatchPhoneNotification(content, content.targetConvId || messageId || key)
      void inOneTab(noticeIdOf(what), happenedAt, () => dispatchWebBrowserNotification(content))
    } catch (error) {
      console.warn('Bildirim gösterilemedi:', error)
    }
  }

  function appeal(type: keyof typeof appeals, given: string, context: NoticeContext) {
    const { keyPrefix, suffix, untoldText, tag } = appeals[type]
    if (context.suppressTovinNotification) return
    try {
      const text = (given || untoldText).trim()
      const conversationId = context.conversationId || workspace.conversations.activeConversationId.value
      const key = `${keyPrefix}::${conversationId}::${text.slice(0, KEY_TEXT_LENGTH)}`
      // The next prompt may lead to the same words. Its agent waits for the owner, too.
      const asked = `${key}::${context.queueItemId}`
      if (announced[type].includes(asked)) return
      announced[type] = [...announced[type], asked].slice(-REMEMBERED_KEYS)

      const content = buildPhoneNotificationPayload(context, text, suffix)
      const { notifTitle: title, notifBody: body, cleanConvTitle: cleanTitle } = content
      const { projIcon, projName, projLogoUrl, targetPayload } = content
      addToFeed({ type, title, body, cleanTitle, projIcon, projName, projLogoUrl, targetPayload })
      dispatchPhoneNotification(content, key)
      void inOneTab(noticeIdOf(key), Date.now(), () => dispatchWebBrowserNotification(content))
    } catch (error) {
      console.warn(tag, error)
    }
  }

  function clearChatNotification(conversationId?: string | null) {
    announcedAnswers.clear()
    const id = conversationId || workspace.conversations.activeConversationId.value
    if (!id) return void shell.run('cancelChatNotification', [ANY_CHAT_NOTICE])
    // Older shells know only the number.
    if (!shell.run('cancelChatNotification', [noticeIdOf(id), id]))
      shell.run('cancelChatNotification', [noticeIdOf(id)])
  }

  return {
    showOrUpdateResponseNotification,
    notifyAgentQuestion: (text, context) => appeal('question', text, context),
    notifyAgentDecision: (text, context) => appeal('decision', text, context),
    clearChatNotification,
  }
}

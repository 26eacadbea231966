import type { EventHandlers } from '@/features/turns/events/dispatch'
import { showBrowserNotice } from '@/platform/browserNotices'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'

const withDetail = (title: string, body: string) => (body ? `${title} — ${body}` : title)

/** What the server has taken in for the CRM and the tasks screen, and what is due there. */
export function crmEvents(workspace: Pick<Workspace, 'crm' | 'screens'>): EventHandlers {
  return {
    tasks_updated({ ingested_tasks: tasks = 0, ingested_replies: replies = 0 }) {
      workspace.crm.tasksRefreshCounter.value++
      if (tasks || replies)
        workspace.crm.handleCrmToast(`✦ WhatsApp Görev Kanalı: +${tasks} görev, +${replies} akıl yürütme güncellendi.`)
    },

    crm_phone_bridge_updated(event) {
      globalThis.dispatchEvent?.(new CustomEvent('tovin:crm-phone-bridge-updated', { detail: event }))
      const { inserted_sms: sms = 0, inserted_calls: calls = 0 } = event
      if (sms || calls) workspace.crm.handleCrmToast(`Telefon Hattı CRM: +${sms} SMS, +${calls} arama kaydı eklendi.`)
    },

    crm_phone_bridge_sync_requested({ backfill_all }) {
      if (shell.offers('syncPhoneBridgeBackfill')) shell.call('syncPhoneBridgeBackfill', [backfill_all === true])
      else shell.call('syncPhoneBridgeNow', [])
    },

    zen_focus_nudge({ title: given, message, nudge }) {
      workspace.crm.tasksRefreshCounter.value++
      const title = given || '🎯 Zen Odak Hatırlatması'
      const body = message || nudge?.reason || ''
      const taskId = nudge?.task_id
      workspace.crm.handleTasksToast({ message: withDetail(title, body) })
      void showBrowserNotice(title, { body }, taskId ? () => focusTask(taskId) : undefined)
      shell.call('showChatNotification', [noticeId(), title, body, ''])
    },

    crm_reminder_due({ title: given, message, reminder }) {
      const { crmReminderPingCounter, crmDueCount, handleCrmToast } = workspace.crm
      crmReminderPingCounter.value++
      crmDueCount.value = Math.max(crmDueCount.value + 1, 1)
      const title = given || 'CRM Hatırlatma'
      const body = message || reminder?.summary || ''
      handleCrmToast(withDetail(title, body))
      void showBrowserNotice(title, { body })
    },
  }

  function focusTask(taskId: string) {
    workspace.screens.switchMainScreen('tasks')
    workspace.crm.zenFocusTaskRequest.value = { taskId, ts: Date.now() }
  }
}

/** Reminders share a range of their own among the phone's notices, so that they do not replace those of answers. */
const noticeId = () => 7700 + (Math.floor(Date.now() / 1000) % 900)

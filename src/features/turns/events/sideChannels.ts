import { showPageNotice } from '@/platform/pageNotice'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import { GOES_ON, type EventHandlers } from './dispatch'

/** The accounts under which the agents run. */
export function accountEvents(
  workspace: Pick<Workspace, 'connections' | 'conversations' | 'running' | 'toast' | 'turns'>,
): EventHandlers {
  return {
    quota_switch_required(event, { concernsOpenView }) {
      const { quotaSwitchData, showQuotaSwitchModal } = workspace.connections
      quotaSwitchData.value = event
      showQuotaSwitchModal.value = true
      const id = event.conversation_id || workspace.conversations.activeConversationId.value
      if (id) workspace.running.endRunning(id)
      if (!event.conversation_id || concernsOpenView())
        workspace.turns.showTurnStep({ status: '⏳ Kota sınırı: Hesap geçiş onayı bekleniyor...' })
      const { name, label } = event.current_account ?? {}
      const account = name || label || 'Aktif hesap'
      workspace.toast.showGuideToast(`⏳ ${account} kotası doldu. Hesap geçiş onayı bekleniyor.`)
    },

    account_switched({ message }) {
      void workspace.connections.fetchGoogleAccounts()
      if (message) workspace.toast.showGuideToast(message)
      return GOES_ON
    },
  }
}

const withDetail = (title: string, body: string) => (body ? `${title} — ${body}` : title)

/** What reaches the page over the chat socket and has nothing to do with an answer: calls, imports, reminders. */
export function sideChannelEvents(
  workspace: Pick<Workspace, 'connections' | 'crm' | 'fileBridge' | 'screens'>,
): EventHandlers {
  return {
    reduz_incoming_call(event) {
      workspace.connections.incomingReduzCall.value = event
      const caller = event.remote_display_name || event.remote_identifier || 'Gelen Çağrı'
      const line = (event.source_channel || 'reduz').toUpperCase()
      workspace.crm.handleCrmToast(`📞 ${line} Gelen Çağrı: ${caller}`)
      showPageNotice(`📞 Gelen Çağrı (${line})`, caller)
    },

    reduz_call_ended({ call_id }) {
      const { incomingReduzCall } = workspace.connections
      if (incomingReduzCall.value?.call_id === call_id) incomingReduzCall.value = null
    },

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

    file_bridge_job_created({ job_id = '', label }) {
      const { refreshNativeFileBridgeStatus, triggerNativeFileBridgeSync, pendingFileBridgePermissionJob } =
        workspace.fileBridge
      void refreshNativeFileBridgeStatus().then(({ supported, hasAnyAccess }) => {
        if (!supported) return
        if (hasAnyAccess) return triggerNativeFileBridgeSync(true)
        const question = label || 'Tovin telefonunuzdaki belgelerde arama yapmak için dosya izni istiyor.'
        pendingFileBridgePermissionJob.value = { job_id, label: question }
      })
    },

    file_bridge_job_updated({ status, match_count, uploaded_count }) {
      workspace.fileBridge.refreshNativeFileBridgeStatus()
      const matches = Number(match_count) || 0
      const uploads = Number(uploaded_count) || 0
      if (status !== 'completed' || (matches <= 0 && uploads <= 0)) return
      const uploaded = uploads > 0 ? ` · ${uploads} dosya aktarıldı` : ''
      workspace.crm.handleCrmToast(`📂 Cihaz Dosya Araması Tamamlandı: ${matches} eşleşme${uploaded}`)
    },

    zen_focus_nudge({ title: given, message, nudge }) {
      workspace.crm.tasksRefreshCounter.value++
      const title = given || '🎯 Zen Odak Hatırlatması'
      const body = message || nudge?.reason || ''
      const taskId = nudge?.task_id
      workspace.crm.handleTasksToast({ message: withDetail(title, body) })
      showPageNotice(title, body, taskId ? () => focusTask(taskId) : undefined)
      shell.call('showChatNotification', [noticeId(), title, body, ''])
    },

    crm_reminder_due({ title: given, message, reminder }) {
      const { crmReminderPingCounter, crmDueCount, handleCrmToast } = workspace.crm
      crmReminderPingCounter.value++
      crmDueCount.value = Math.max(crmDueCount.value + 1, 1)
      const title = given || 'CRM Hatırlatma'
      const body = message || reminder?.summary || ''
      handleCrmToast(withDetail(title, body))
      showPageNotice(title, body)
    },
  }

  function focusTask(taskId: string) {
    globalThis.focus?.()
    workspace.screens.switchMainScreen('tasks')
    workspace.crm.zenFocusTaskRequest.value = { taskId, ts: Date.now() }
  }
}

/** Reminders share a range of their own among the phone's notices, so that they do not replace those of answers. */
const noticeId = () => 7700 + (Math.floor(Date.now() / 1000) % 900)

/*
 * Keeps one reactive list of messages with a filter over it, and lets the owner add, approve,
 * reject or edit entries. New instructions go to the front of the list. Approval waits for a
 * confirmation and then, like rejection, ends in decide, which changes the entry in place and
 * raises a notice. Nothing here sends a message anywhere.
 */
import { computed, ref } from 'vue'
import { timeOfDay } from '@/text/clock'
import { notedHere } from '@/text/notedHere'
import type { Workspace } from '@/workspace'
import { askInWriting } from '../asking/askInWriting'
import type { Catalog } from '../catalog/createCatalog'
import { firstMessages } from '../seed/messages'

export interface FactoryMessage {
  id: string
  /** Between departments, or to somebody outside. */
  type: 'internal' | 'external'
  /** The name of the project in which it was written. */
  project?: string
  from: string
  to: string
  time: string
  text: string
  requiresApproval: boolean
  status: 'sent' | 'pending' | 'approved' | 'rejected'
  /** The owner has said so; it went nowhere. */
  isOnlyNoted?: boolean
  /** It comes with the page to show what one looks like. */
  isSample?: boolean
}

/** What the departments tell each other and the world, newest first. */
export function createMessages(
  workspace: Pick<Workspace, 'insideOf' | 'notices' | 'questions' | 'toast'>,
  { activeFactoryProjectMeta, projectId }: Catalog,
) {
  // The ref is deep, so entries read through the filtered list are reactive and a change to their
  // fields shows at once. Each entry is copied to add the sample mark.
  const factoryMessagesStream = ref(firstMessages().map((message): FactoryMessage => ({ ...message, isSample: true })))
  const factoryMsgFilter = ref<'all' | 'internal' | 'external' | 'approval'>('all')

  const filteredFactoryMessages = computed(() => {
    const filter = factoryMsgFilter.value
    // 'approval' goes by requiresApproval and not by status, so decided messages stay in that
    // view: an approved external one appears under 'all', 'external' and 'approval'.
    return factoryMessagesStream.value.filter(
      ({ type, requiresApproval }) =>
        filter === 'all' || type === filter || (filter === 'approval' && requiresApproval),
    )
  })

  const tellDepartment = (to: string, text: string) =>
    factoryMessagesStream.value.unshift({
      id: `fm-${Date.now()}`,
      type: 'internal',
      project: activeFactoryProjectMeta.value.name,
      from: 'Yönetici Talimatı',
      to,
      time: timeOfDay(),
      text,
      requiresApproval: false,
      status: 'sent',
      isOnlyNoted: true,
    })

  async function approveFactoryMessage(message: FactoryMessage) {
    const isMeant = await workspace.questions.ask({
      title: 'Dışarıya gönderilsin mi?',
      quote: `${message.to}: ${message.text}`,
      text: 'Gönderim henüz bağlı değil: onay yalnızca burada not edilir.',
      confirm: 'Onayla',
      isDangerous: true,
    })
    // Anything but a yes leaves the message pending. The status is checked inside decide, after
    // the wait, because the message may have been decided while the question was open.
    if (isMeant) decide(message, 'approved', `onaylandı. ${notedHere('gönderim')}.`)
  }

  function decide(message: FactoryMessage, status: 'approved' | 'rejected', outcome: string) {
    // A decision is final: a second call changes nothing and raises no second notice. Messages
    // that start as 'sent' are turned away here too.
    if (message.status !== 'pending') return
    message.status = status
    message.isOnlyNoted = status === 'approved'
    workspace.notices.notifyAgentDecision(`"Aksiyon" ${outcome}`, {
      projectId: projectId.value,
      projectName: activeFactoryProjectMeta.value.name,
      conversationTitle: 'Kritik Onay',
    })
  }

  async function editFactoryMessage(message: FactoryMessage) {
    // A dismissed dialog may give no array; the empty fallback then leaves text undefined, and the
    // check below keeps the old wording.
    const [text] =
      (await askInWriting(workspace, 'Düzenleme', 'Kaydet', {
        label: 'Mesaj veya aksiyon içeriğini düzenleyin:',
        answer: message.text,
        isLong: true,
      })) ?? []
    if (!text) return
    message.text = text
    workspace.toast.showGuideToast('İçerik güncellendi; onaylayarak gönderebilirsiniz.', 'Düzenleme')
  }

  return {
    factoryMsgFilter,
    filteredFactoryMessages,
    tellDepartment,
    approveFactoryMessage,
    rejectFactoryMessage: (message: FactoryMessage) => decide(message, 'rejected', 'reddedildi ve durduruldu.'),
    editFactoryMessage,
  }
}

export type Messages = ReturnType<typeof createMessages>

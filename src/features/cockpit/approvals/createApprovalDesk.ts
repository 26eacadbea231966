import { ref } from 'vue'
import { timeOfDay } from '@/text/clock'
import { notedHere } from '@/text/notedHere'
import type { Workspace } from '@/workspace'
import type { PendingApproval } from './pendingApproval'
import { pendingApprovals as firstApprovals } from './seed'

/** What waits for the founder's word. It lives in the page, and nothing is really sent. */
export function createApprovalDesk({ questions, toast }: Pick<Workspace, 'questions' | 'toast'>) {
  const pendingApprovals = ref([...firstApprovals])
  /** What the founder has agreed to, the newest first. */
  const approved = ref<{ id: string; title: string; at: string }[]>([])
  /** How all cards explain their drafts. */
  const cockpitApprovalViewMode = ref<'plain' | 'tech'>('plain')
  const cockpitActiveChunk = ref(12)

  async function approvePendingAction({ id, title }: PendingApproval) {
    const isMeant = await questions.ask({
      title: 'Dış dünyaya sevk edilsin mi?',
      quote: title,
      text: 'Gönderim henüz bağlı değil: onay yalnızca burada not edilir.',
      confirm: 'Onayla',
    })
    if (!isMeant) return
    pendingApprovals.value = pendingApprovals.value.filter((approval) => approval.id !== id)
    approved.value.unshift({ id, title, at: timeOfDay() })
    toast.showGuideToast(`✓ Onay Verildi: ${title}`, notedHere('gönderim'), '📝')
  }

  return { pendingApprovals, approved, cockpitApprovalViewMode, cockpitActiveChunk, approvePendingAction }
}

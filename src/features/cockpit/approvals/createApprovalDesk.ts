import { ref } from 'vue'
import type { PendingApproval } from './pendingApproval'
import { pendingApprovals as firstApprovals } from './seed'

/** What waits for the founder's word. It lives in the page, and nothing is really sent. */
export function createApprovalDesk() {
  const pendingApprovals = ref([...firstApprovals])
  /** How all cards explain their drafts. */
  const cockpitApprovalViewMode = ref<'plain' | 'tech'>('plain')
  const cockpitActiveChunk = ref(12)

  function approvePendingAction({ id, title }: PendingApproval) {
    alert(`✓ Onay Verildi: ${title} dış dünyaya iletildi.`)
    pendingApprovals.value = pendingApprovals.value.filter((approval) => approval.id !== id)
  }

  function inspectDraft({ draftContent, desc, summary }: PendingApproval) {
    alert(`Taslak İncelemesi: ${draftContent || desc || summary || ''}`)
  }

  return { pendingApprovals, cockpitApprovalViewMode, cockpitActiveChunk, approvePendingAction, inspectDraft }
}

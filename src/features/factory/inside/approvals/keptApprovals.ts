import { localStore } from '@/platform/storage'

const KEY = 'tovin_factory_approvals'
const MOST_KEPT = 300

export type KeptApprovals = ReturnType<typeof createKeptApprovals>

/**
 * When the owner approved what. The line is made anew with each opening, and what the chat and the server say of it by
 * then is older than his word.
 */
export function createKeptApprovals() {
  const kept = () => new Map(Object.entries(localStore.readJson<Record<string, number>>(KEY) ?? {}))

  /** Other tabs write here, too. */
  function change(apply: (approvals: Map<string, number>) => void) {
    const approvals = kept()
    apply(approvals)
    localStore.writeJson(KEY, Object.fromEntries([...approvals].slice(-MOST_KEPT)))
  }

  return {
    keep: (subject: string, time: number) =>
      change((approvals) => {
        approvals.delete(subject)
        approvals.set(subject, time)
      }),
    forget: (subject: string) => change((approvals) => approvals.delete(subject)),
    /** In milliseconds; 0 when it was never approved. */
    timeOf: (subject: string) => kept().get(subject) ?? 0,
  }
}

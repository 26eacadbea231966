import type { ServerTask, ToolCall } from '@/wire/tasks'

/** What status lines say where nobody knows it more exactly. */
export const statusTexts = {
  engineStarts: 'ZIZ motoru başlatılıyor...',
  atWork: 'İşlem yürütülüyor...',
  answering: 'Tovin yanıt üretiyor...',
  joined: 'Ek talep mevcut ilerlemeye birleştirildi, kaldığı yerden devam ediyor...',
  othersGoOn: 'Diğer eşzamanlı işlem devam ediyor...',
} as const

/** How the registry of running turns tells that a turn runs and waits for nothing. */
export const inProcess = { tunnelState: 'processing', queuePosition: 0, queueTotal: 0 } as const

interface TunnelWait {
  position: number
  total: number
  lockedFile?: string | null
}

/** What a turn waits for, as lists of turns say it. "Sıra #" is read back from it where nothing else tells the place. */
export function waitingLine({ position, total, lockedFile }: TunnelWait): string {
  if (lockedFile) return `🔒 Dosya Kilidi Bekliyor (${lockedFile}): Sıra #${position}`
  return `⏳ Sohbet Kuyruğu: Sıra #${position}${ofTotal(total)}...`
}

/** The same for the status line of the open conversation. */
export const tunnelLine = ({ position, total }: TunnelWait) =>
  `⏳ Kod Geliştirme Tüneli: Sıra #${position}${ofTotal(total)}...`

const ofTotal = (total: number) => (total > 1 ? ` / ${total}` : '')

const toolLine = (tool: ToolCall) => `Çalıştırılıyor: ${tool.action || tool.name || ''}`

/** What the turn does at this moment; undefined when the task does not say. */
export function taskLine(task: ServerTask, waits = waitingLine): string | undefined {
  if (task.current_tool) return toolLine(task.current_tool)
  const wait = waitOf(task)
  if (wait) return waits(wait)
  return task.status === 'thinking' ? 'Düşünce Süreci (Thinking)...' : undefined
}

/** Where a turn waits may be told beside its task instead of in it. */
export const placedTask = (
  task: ServerTask | null | undefined,
  { tunnel_state, queue_position, queue_total }: Pick<ServerTask, 'tunnel_state' | 'queue_position' | 'queue_total'>,
): ServerTask => ({
  ...task,
  queue_position: queue_position || task?.queue_position,
  queue_total: queue_total || task?.queue_total,
  ...(tunnel_state === 'waiting' && { tunnel_state }),
})

/** The place in the tunnel queue of a turn that waits there; null for one that runs. */
export function waitOf(task: ServerTask): TunnelWait | null {
  if (task.tunnel_state !== 'waiting' && task.status !== 'tunnel_waiting') return null
  const position = task.queue_position || 1
  return { position, total: task.queue_total || position, lockedFile: task.locked_file }
}

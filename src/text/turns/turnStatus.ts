import type { ServerTask, ToolCall } from '@/wire/tasks'

interface TunnelWait {
  position: number
  total: number
  lockedFile?: string | null
}

/** What a turn waits for. "Sıra #" is read back from it where nothing else tells the place. */
export function waitingLine({ position, total, lockedFile }: TunnelWait): string {
  if (lockedFile) return `🔒 Dosya Kilidi Bekliyor (${lockedFile}): Sıra #${position}`
  return `⏳ Sohbet Kuyruğu: Sıra #${position}${ofTotal(total)}...`
}

/** The same for the status line of the open conversation. */
export const tunnelLine = ({ position, total }: TunnelWait) =>
  `⏳ Kod Geliştirme Tüneli: Sıra #${position}${ofTotal(total)}...`

const ofTotal = (total: number) => (total > 1 ? ` / ${total}` : '')

export const toolLine = (tool: ToolCall) => `Çalıştırılıyor: ${tool.action || tool.name || ''}`

export const thinkingLine = 'Düşünce Süreci (Thinking)...'

export function taskStatusLine(task: ServerTask): string {
  if (task.current_tool) return toolLine(task.current_tool)
  const wait = waitOf(task)
  if (wait) return waitingLine(wait)
  return task.status === 'thinking' ? thinkingLine : 'İşlem yürütülüyor...'
}

/** The place in the tunnel queue of a turn that waits there; null for one that runs. */
export function waitOf(task: ServerTask): TunnelWait | null {
  if (task.tunnel_state !== 'waiting' && task.status !== 'tunnel_waiting') return null
  const position = task.queue_position || 1
  return { position, total: task.queue_total || position, lockedFile: task.locked_file }
}

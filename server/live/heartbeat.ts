import type { Company } from '../company.ts'

/** Tells every device what runs, and looks whether a waiting prompt may start by now. Returns its own end. */
export function startHeartbeat({ settings, sockets, tasks, release, starter }: Company): () => void {
  const beat = () => {
    starter.startWaiting()
    const { html_mtime, version_code } = release.current() ?? {}
    sockets.sendToAll({ type: 'heartbeat', tasks: tasks.all(), html_mtime, version_code })
  }
  const timer = setInterval(beat, settings.heartbeatSeconds * 1000)
  return () => clearInterval(timer)
}

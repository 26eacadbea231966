import type { EventHandlers } from '@/features/turns/events/dispatch'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'

/** A recording has its words. */
export function voiceEvents(workspace: Pick<Workspace, 'attachments' | 'voice'>): EventHandlers {
  /** Every device hears of a spoken prompt; what somebody composes on another one did not go along with it. */
  function removeWhatWentAlong({ attachments = [] }: ChatEventOf<'voice_transcribe_done'>) {
    const { attachedFiles } = workspace.attachments
    const hasGone = ({ id, url }: { id?: string; url: string }) =>
      attachments.some((sent) => (id && sent.id === id) || sent.url === url)
    if (attachedFiles.value.some(hasGone)) attachedFiles.value = attachedFiles.value.filter((file) => !hasGone(file))
  }

  return {
    voice_transcribe_done(event) {
      if (event.server_dispatched) removeWhatWentAlong(event)
      workspace.voice.handleVoiceTranscribeDoneWs(event)
    },
  }
}

import type { Workspace } from '@/workspace'

/**
 * Notes where somebody stands who asks for another conversation. When it has come, the function that this returns says
 * whether it may open: not where he has turned to another conversation or screen, or locked the page, and not over a
 * prompt that he has gone on to write or speak. Only who stands in a conversation that is gone by then goes along in any
 * case.
 */
export function mayTakeAlong(
  {
    composer,
    conversations,
    screens,
    users,
    voice,
  }: Pick<Workspace, 'composer' | 'conversations' | 'screens' | 'users' | 'voice'>,
  gone: (string | null)[] = [],
) {
  const { activeConversationId, currentIdOf, loadedConversationId } = conversations
  const place = () =>
    [screens.activeMainScreen.value, users.isAppSessionLocked.value, composer.inputPrompt.value].join()
  const before = place()
  /** What he has spoken before, and still reads over, comes along like what he has written. */
  const isSpeaking = () => voice.isVoiceRecording.value || voice.isVoiceProcessing.value
  // Where nothing was shown yet, what has opened since did so by itself.
  const open = loadedConversationId.value && activeConversationId.value
  return () => {
    const isThere = !open || activeConversationId.value === currentIdOf(open)
    return gone.includes(activeConversationId.value) || (isThere && place() === before && !isSpeaking())
  }
}

import type { BackStep } from '@/features/overlays/contract'
import type { Workspace } from '@/workspace'

/** What going back ends on the page itself, in the order in which it is tried. */
export function backSteps(
  workspace: Pick<Workspace, 'composer' | 'screens' | 'users' | 'viewport' | 'voice'>,
): BackStep[] {
  const { composer, screens, users, viewport, voice } = workspace
  return [
    {
      isOpen: () => users.isBiometricAuthenticating.value,
      close: users.cancelBiometricAuth,
      claimsBackKey: true,
      comesBeforeLayers: true,
    },
    // Nothing behind the lock is closed from before it: the key then leaves the app.
    { isOpen: () => users.isAppSessionLocked.value, close: () => {}, comesBeforeLayers: true },
    { isOpen: () => voice.isVoiceRecording.value, close: leaveRecording, historyMark: 'voice' },
    { isOpen: isWriting, close: putKeyboardAway },
    // The chat is home. The other screens keep what was typed there.
    {
      isOpen: () => screens.activeMainScreen.value !== 'chat',
      close: () => screens.switchMainScreen('chat'),
      historyMark: 'screen',
    },
  ]

  /** Whoever has looked something up while he speaks comes back to it first. */
  function leaveRecording() {
    const beganOn = voice.voiceBeganOn.value
    if (screens.activeMainScreen.value === beganOn) voice.cancelVoiceRecording()
    else screens.switchMainScreen(beganOn)
  }

  function isWriting() {
    const field = composer.chatTextarea.value
    return (
      composer.isChatInputFocused.value ||
      (field !== null && field === document.activeElement) ||
      document.documentElement.classList.contains('keyboard-open')
    )
  }

  function putKeyboardAway() {
    composer.chatTextarea.value?.blur()
    composer.isChatInputFocused.value = false
    viewport.dropKeyboard()
  }
}

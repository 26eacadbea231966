import type { BackStep } from '@/features/overlays/contract'
import type { Workspace } from '@/workspace'

/** What going back ends on the page itself, in the order in which it is tried. */
export function backSteps(
  workspace: Pick<Workspace, 'composer' | 'screens' | 'users' | 'viewport' | 'voice'>,
): BackStep[] {
  const { composer, screens, users, viewport, voice } = workspace
  // The chat is home. The other screens keep what was typed there.
  const isElsewhere = () => screens.activeMainScreen.value !== 'chat'
  const goHome = () => screens.switchMainScreen('chat')
  return [
    {
      isOpen: () => users.isBiometricAuthenticating.value,
      close: users.cancelBiometricAuth,
      claimsBackKey: true,
      comesBeforeLayers: true,
    },
    // Nothing behind the lock is closed from before it: the key then leaves the app.
    { isOpen: () => users.isAppSessionLocked.value, close: () => {}, comesBeforeLayers: true },
    // Whoever has looked something up while he speaks comes back to it first.
    {
      isOpen: () => voice.isVoiceRecording.value,
      close: () => (isElsewhere() ? goHome() : voice.cancelVoiceRecording()),
      historyMark: 'voice',
    },
    { isOpen: isWriting, close: putKeyboardAway },
    { isOpen: isElsewhere, close: goHome, historyMark: 'screen' },
  ]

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

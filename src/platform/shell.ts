/**
 * The Android shell's bridge, as far as the page uses it. Calls are synchronous; lengthy work answers through one of
 * the callbacks that the page puts on its global scope. Each feature adds the methods that it calls.
 */
export interface ShellMethods {
  getVersionCode(): number
  hasNotificationPermission(): boolean
  requestNotificationPermission(): void
  syncNativeAuth(deviceId: string, token: string, conversationId: string, isWorking: boolean, origin: string): void
  /** When the last answer ended of which the phone has told the owner, in epoch seconds. */
  getLastNativeNotifiedAt(): number
  showSoftKeyboard(): void
  /** Asks for a finger or a face. The answer comes to `onTovinBiometricResult`. */
  authenticateBiometric(title: string): void
  cancelBiometricPrompt(): void
  hideKeyboard(): void
  getLastActiveConvId(): string
  setBackIntercept(claimed: boolean): void
  /** JSON: `top`, `bottom`, `left` and `right` in CSS pixels. */
  getSafeInsets(): string
  /** The notification through which the app was opened; empty when there was none. */
  getPendingNotificationTarget(): string
  /** JSON: what the phone lets the agents search. */
  getFileBridgeStatus(): string
  syncFileBridgeNow(): void
  /** Opens the phone's settings for access to all files. */
  requestAllFilesAccess(): void
  pickFileBridgeFolder(): void
  clearFileBridgeFolders(): void
  /** JSON: what other apps have shared since the last call. */
  popPendingShareEventsJson(): string
  /** JSON: what the clipboard holds. A picture arrives as a share. */
  pasteFromNativeClipboard(): string
  /** Sends an ordinary paste to the element that has the focus. */
  triggerNativeWebViewPaste(): void
  showKeyboard(): void
  downloadAndInstall(address: string): void
  downloadFile(address: string, name: string, type: string): void
  cancelDownload(): void
  openInstallSettings(): void
  reloadLiveWeb(): void
  openExternalUrl(address: string): void
  /** Fetches a file and opens it in another app. */
  openDocument(address: string, name: string, type: string): void
  /** The photograph comes as a share. */
  launchNativeCamera(): void
  /** A notice with the id of an earlier one replaces it. A tap on it brings its target to `onNotificationMessageFocus`. */
  showChatNotification(id: number, title: string, body: string, targetPayload: string, logoUrl?: string): void
  cancelChatNotification(id: number, conversationId?: string): void
  /** When the turn ended of which the page is telling the owner, in epoch seconds: the phone need not tell it again. */
  markNativeNotifiedAt(epochSeconds: number): void
  /** Uploads the phone's calls and messages: the new ones, or all. */
  syncPhoneBridgeBackfill(all: boolean): void
  syncPhoneBridgeNow(): void
  hasMicrophonePermission(): boolean
  /** Asks for the microphone where it must. The owner's answer comes to `onNativeMicrophonePermissionResult`. */
  ensureMicrophonePermission(): boolean
  openAppPermissionSettings(): void
  /** Answers whether the phone records now. */
  startNativeVoiceRecord(): boolean
  /** From 0 to 255. */
  getNativeVoiceAmplitude(): number
  pauseNativeVoiceRecord(isPaused: boolean): void
  cancelNativeVoiceRecord(): void
  /** Ends the recording, which comes as a WAV file in Base64. */
  stopNativeVoiceRecordBase64(): string
  /** Reads a web page from this device. The result comes to `onTovinNativeFetchResult`. */
  fetchUrlNativeAsync(requestId: string, address: string, headersJson: string): void
  /** The same, but the page stands still until it has the result, which is JSON. */
  fetchUrlNative(address: string, headersJson: string): string
}

type Method<Methods> = keyof Methods & string
type Args<Methods, Name extends keyof Methods> = Methods[Name] extends (...args: infer List) => unknown ? List : never
type Answer<Methods, Name extends keyof Methods> = Methods[Name] extends (...args: never[]) => infer Result
  ? Result
  : never

/** A shell's bridge of the given methods, as it stands on the page's global scope at the moment of a call. */
export function bridgeTo<Methods extends object>(find: () => Partial<Methods> | undefined) {
  function attempt<Name extends Method<Methods>>(
    method: Name,
    args: Args<Methods, Name>,
    tag: string,
  ): { isDone: boolean; answer?: Answer<Methods, Name> } {
    const owner = find()
    if (typeof owner?.[method] !== 'function') return { isDone: false }
    try {
      return { isDone: true, answer: owner[method](...args) as Answer<Methods, Name> }
    } catch (error) {
      console.warn(`[${tag}]`, error)
      return { isDone: false }
    }
  }

  return {
    isPresent: () => Boolean(find()),

    offers: (method: Method<Methods>) => typeof find()?.[method] === 'function',

    /**
     * Calls a method of the shell. Answers undefined when the shell is absent, is too old to have the method, or fails
     * at it (which the console tells under the tag): the caller then goes its own way.
     */
    call: <Name extends Method<Methods>>(method: Name, args: Args<Methods, Name>, tag: string = method) =>
      attempt(method, args, tag).answer,

    /** The same for a method without an answer: false when the caller must do it by itself. */
    run: <Name extends Method<Methods>>(method: Name, args: Args<Methods, Name>, tag: string = method) =>
      attempt(method, args, tag).isDone,
  }
}

export const shell = bridgeTo<ShellMethods>(() => (globalThis as { TovinUpdater?: Partial<ShellMethods> }).TovinUpdater)

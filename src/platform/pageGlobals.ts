import type { AskedAhead } from './requests/askedAhead'
import type { ShellMethods } from './shell'

/**
 * The names that stand on the page's global scope, because somebody outside our modules sets or uses them. All are
 * optional: other pages, tests and a plain browser lack some of them.
 */
declare global {
  interface Window {
    // Set by the Android shells.
    TovinUpdater?: Partial<ShellMethods>
    /** The bridge of the learning app's own shell. */
    TovinYorunBridge?: { downloadAndInstallApk?(address: string): void }
    NuSolBridge?: Partial<Pick<ShellMethods, 'openExternalUrl'>>
    /** The page lies under the phone's bars. */
    __TOVIN_NATIVE_SAFE_INSETS__?: boolean
    /** The target of a notice that was tapped before the workspace stood. The page keeps later ones here, too. */
    __TOVIN_PENDING_NOTIF_TARGET__?: unknown

    /** What the page's head has asked the server, until somebody takes the answer. */
    __TOVIN_ASKED__?: AskedAhead[]

    // Set by the boot guardian before any other script of the main page runs.
    /** The application has mounted. */
    __TOVIN_MOUNTED__?: boolean
    /** The application's first render is done. */
    __TOVIN_RENDER_CONFIRMED__?: boolean
    /** What went wrong since the page began to load, one text for each error. */
    __TOVIN_BOOT_ERRORS__?: string[]
    /** This page was started again and again without mounting: it must not reload by itself. */
    __TOVIN_RELOAD_LOOP_DETECTED__?: boolean
    /** Something of the application is on the screen. */
    isAppActuallyRendered?(): boolean
    __isAppActuallyRendered__?(): boolean
    /** Tells the server of a failed start, which then reloads the page or covers it with the emergency overlay. */
    reportAndHealBootFailure?(reason: string, stack: string): void
    __reportAndHealBootFailure__?(reason: string, stack: string): void
    downloadApkFile?(apkPath?: string, fileName?: string, event?: Event): void
    installTovinSshApp?(event?: Event): void
    /** True when the page should let the clicked link's own navigation happen. */
    openExternalWebUrl?(url: string, event?: Event): boolean

    // Set by the application for the screens that come from outside. Their scripts set a component each, under the
    // component's name, and find here what they make it with.
    Vue?: object
    switchMainScreen?(id: string): void
    /** The records behind the company's workflow maps, from when the company map is first opened. */
    MASTER_WORKFLOWS_DATA?: object[]
    METRO_STATIONS_BY_PROJECT?: Record<string, object[]>
    /** A card of the radar was put to work: its id, a part of its headline or its chat's title. */
    updateTovinRadarInstallation?(
      cardIdOrTitle: string,
      info: { installed: true; date: string; chatTitle: string; note: string },
    ): void
    /** Shows where a device has been. */
    __selectDeviceForMapById?(id: string): void
    /** Opens a conversation; for the Android shell and framed pages. */
    loadConversation?(id: string): Promise<boolean>

    // Set by the application for the Android shell.
    /** The result of a page that the shell was asked to fetch, as JSON. */
    onTovinNativeFetchResult?(requestId: string, resultJson: string): void

    // Set by the application for the boot guardian.
    showGuideToast?(message: string, title?: string, icon?: string): void

    // Set by the application for the Android shells.
    /** The back key was pressed; true when the page used it. */
    onNativeBackPressed?(): boolean
    syncNativeBackIntercept?(): void
    /** A notice was tapped that leads to this target. */
    onNotificationMessageFocus?(target: unknown): void
    /** Other apps have shared something. */
    onNativeShareEventsAvailable?(): void
    onNativeFileBridgeStatusChanged?(status: unknown): void
    onNativeFileBridgeSyncResult?(result: unknown): void
    /** The owner has answered the question for the microphone; there only while an answer is awaited. */
    onNativeMicrophonePermissionResult?(isGranted: boolean): void
    /** The owner has passed the phone's biometric prompt or not; there only while an answer is awaited. */
    onTovinBiometricResult?(isRight: boolean, message?: string): void
    /** How the download of an Android package goes, in percent. */
    onTovinUpdateProgress?(percent: number): void
    onTovinUpdateComplete?(): void
    onTovinUpdateError?(message: string): void
  }
}

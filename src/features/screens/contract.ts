/** The eight main screens, and which of them is shown. */
export interface Screens {
  switchMainScreen(id: string): void
}

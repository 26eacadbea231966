/** Opens the panels that the menus name. */
export interface Menus {
  openSettingsModalFromMenu(tab: string): void
}

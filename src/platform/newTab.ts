/**
 * Opens an address in a tab that knows nothing of this page; where the browser allows no tab, in the page itself. The
 * tab is opened empty first: asked to cut its opener by itself, a browser does not tell whether there is a tab.
 */
export function openNewTab(address: string) {
  const tab = window.open('', '_blank')
  if (!tab) return location.assign(address)
  tab.opener = null
  tab.location.replace(address)
}

/** The Tab key reaches it. Of a group of radio buttons it reaches only the chosen one. */
export const takesFocus = (target: HTMLElement) =>
  target.tabIndex >= 0 &&
  !target.matches(':disabled, :not(:checked)[type="radio"]') &&
  target.getClientRects().length > 0 &&
  getComputedStyle(target).visibility !== 'hidden'

/** A text as HTML that shows it letter for letter. */
export const escapeHtml = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('"', '&quot;')

/** The same with its line breaks: what stands in for Markdown that cannot be rendered. */
export const plainTextHtml = (text: string): string => escapeHtml(text).replaceAll('\n', '<br>')

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

/** A text as it may stand in a page, between tags and in an attribute. */
export const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => signs[sign]!)

/** What was written first stands first. */
export const joinTexts = (...texts: string[]) => texts.filter((text) => text.trim()).join('\n\n')

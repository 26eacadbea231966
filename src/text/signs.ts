/** Many notices begin or end with a sign of their own: another one beside it would only be louder. */
export const bringsSign = (text: string) => /[\p{Extended_Pictographic}✓]/u.test(text)

/**
 * The name of a domain, a mailbox or a user as it is written everywhere. A plain `toLowerCase` turns "İ" into an "i" with a
 * second dot, which is another name.
 */
export const plainName = (name: string) => name.trim().normalize().replaceAll('İ', 'i').toLowerCase()

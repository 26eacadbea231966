/** Users without an address of their own get one at this domain. */
export const internalMailDomain = 'tovin.example'

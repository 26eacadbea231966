/** Which conversations are being answered or wait for it. */
export interface Running {}

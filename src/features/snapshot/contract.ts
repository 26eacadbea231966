/** What a reload must bring back. */
export interface Snapshot {}

/** The document viewer. */
export interface Documents {}

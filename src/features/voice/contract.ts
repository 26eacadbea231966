/** Speaks prompts and reads answers aloud. */
export interface Voice {}

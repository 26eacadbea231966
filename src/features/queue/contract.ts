/** The prompts that wait for their turn. */
export interface Queue {}

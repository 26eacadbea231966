/** The projects, and which of them is selected. */
export interface Projects {}

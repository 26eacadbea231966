/** What goes along with a prompt. */
export interface Attachments {}

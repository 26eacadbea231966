/** Lends the files of this phone to the agents. */
export interface FileBridge {}

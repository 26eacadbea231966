/** The document viewer. */
export interface Documents {
  /** Opens a file of the server's, by its path or its address. */
  openMdViewerModal(target: string | null | undefined): void
}

/** Shows what is in a ZIP archive. */
export interface ZipPreview {}

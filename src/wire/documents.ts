/** What the server says of a file that is to be shown. It leaves out what does not apply. */
export interface FileViewReply {
  path?: string
  filename?: string
  title?: string
  display_path?: string
  /** Markdown, extracted text, or the source of a page. */
  content?: string
  size?: number
  is_presentation?: boolean
  is_video?: boolean
  is_audio?: boolean
  is_pdf?: boolean
  is_html?: boolean
  slides?: Slide[]
  pdf_pages?: PdfPage[]
  /** For players and for saving. */
  download_url?: string
  /** Where an HTML file can be opened as a page. */
  static_url?: string
}

export interface Slide {
  slide_number?: number
  slide_num?: number
  title?: string
  image_url?: string
  paragraphs?: string[]
}

export interface PdfPage {
  page?: number
  image_url: string
}

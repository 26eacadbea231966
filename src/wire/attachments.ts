/** What the server answers about an uploaded file. */
export interface UploadedFile {
  url: string
  thumb_url: string | null
  path: string
  filename: string
  name: string
  size: number
  mime_type: string
  is_image?: boolean
  is_video?: boolean
  is_audio?: boolean
  is_zip?: boolean
  extracted_dir?: string
  extracted_files?: ExtractedFile[]
  extracted_count?: number
}

export type ExtractedFile = string | { name: string; size?: number }

/** A file that belongs to a prompt, in the form that crosses the wire. */
export interface Attachment {
  id: string
  name: string
  filename: string
  path: string
  url: string
  thumb_url?: string | null
  previewUrl?: string
  size: number
  type: string
  is_image?: boolean
  is_video?: boolean
  is_audio?: boolean
  is_zip?: boolean
  extracted_dir?: string | null
  extracted_files?: ExtractedFile[]
  extracted_count?: number
}

/** Its address is known only to the page that has picked it: it is still to be uploaded. */
export const isLocalFile = ({ url }: Pick<Attachment, 'url'>) => url.startsWith('blob:')

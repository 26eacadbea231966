/** What is known of a file before anybody has opened it. */
export interface FileKinds {
  is_image: boolean
  is_video: boolean
  is_audio: boolean
  is_zip: boolean
}

const picture = /\.(?:png|jpe?g|gif|webp|bmp|svg|heic|heif)$/i
const video = /\.(?:mp4|mov|webm|mkv|avi|m4v|3gp)$/i
const sound = /\.(?:mp3|wav|ogg|m4a|flac|aac)$/i
const archive = /\.zip$/i

export const isArchiveName = (name: string) => archive.test(name)

/** Its type or its name says what it is. */
export const kindsOf = (type: string, name: string): FileKinds => ({
  is_image: type.startsWith('image/') || picture.test(name),
  is_video: type.startsWith('video/') || video.test(name),
  is_audio: type.startsWith('audio/') || sound.test(name),
  is_zip: type.includes('zip') || archive.test(name),
})

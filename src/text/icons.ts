/** An icon is either a picture's address or something to write: an emoji, a letter. */
export function isImageIcon(icon: unknown): icon is string {
  if (typeof icon !== 'string' || !icon) return false
  return /^(\/|https?:\/\/|data:image\/)/.test(icon) || /\.(svg|png|webp|jpe?g|ico)(\?.*)?$/i.test(icon)
}

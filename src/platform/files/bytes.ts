/** The bytes as an address that carries them; fails where they cannot be read. */
export function readAsDataUrl(bytes: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(bytes)
  })
}

/** The picture in a `data:` address; null when there is none. */
export function pictureInAddress(address: string): Blob | null {
  const [head, content] = address.split(',')
  if (!content) return null
  const [, type = 'image/png'] = /(image\/[^;,]+);base64/.exec(head!.toLowerCase()) ?? []
  return new Blob([Uint8Array.from(atob(content), (sign) => sign.charCodeAt(0))], { type })
}

/** A picture of this page or of the web. It is asked for without any credentials of ours beyond the browser's own. */
export async function fetchPicture(address: string): Promise<Blob | null> {
  const reply = await fetch(address)
  const bytes = reply.ok ? await reply.blob() : null
  return bytes?.size ? bytes : null
}

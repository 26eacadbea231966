const KEEP_FILE_MS = 3000
const KEEP_LINK_MS = 1000

/** Saves bytes on this device, as a browser does with a download. */
export function saveFile(bytes: Blob, name: string) {
  const address = URL.createObjectURL(bytes)
  follow({ href: address, download: name }, KEEP_FILE_MS)
  setTimeout(() => URL.revokeObjectURL(address), KEEP_FILE_MS)
}

/** Lets the browser fetch the file by itself. */
export const saveFromAddress = (address: string, name: string) =>
  follow({ href: address, download: name, target: '_blank', rel: 'noopener' }, KEEP_LINK_MS)

function follow(properties: Partial<HTMLAnchorElement>, keptFor: number) {
  const link = Object.assign(document.createElement('a'), { hidden: true }, properties)
  document.body.append(link)
  link.click()
  setTimeout(() => link.remove(), keptFor)
}

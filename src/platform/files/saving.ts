const KEEP_FILE_MS = 3000

/** Saves bytes on this device, as a browser does with a download. */
export function saveFile(file: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  link.hidden = true
  link.dataset.tovinDirect = 'true'
  document.body.append(link)
  link.click()
  setTimeout(() => {
    URL.revokeObjectURL(link.href)
    link.remove()
  }, KEEP_FILE_MS)
}

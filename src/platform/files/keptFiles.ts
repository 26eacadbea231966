/**
 * Files that must outlive the page, with what belongs to them. Where the browser keeps none, reading finds nothing and
 * writing does nothing.
 */
export function keptFiles<Kept>(name: string) {
  let opened: Promise<IDBDatabase> | undefined

  const open = () =>
    (opened ??= new Promise((resolve, reject) => {
      const request = indexedDB.open(name, 1)
      request.onupgradeneeded = () => request.result.createObjectStore('files')
      request.onsuccess = () => resolve(request.result)
      request.onerror = () => reject(request.error)
    }))

  async function ask<T>(order: (files: IDBObjectStore) => IDBRequest<T>, otherwise: T): Promise<T> {
    try {
      const request = order((await open()).transaction('files', 'readwrite').objectStore('files'))
      // At once: one that still waits when the page ends is undone.
      request.transaction?.commit?.()
      return await new Promise((resolve, reject) => {
        request.onsuccess = () => resolve(request.result)
        request.onerror = () => reject(request.error)
      })
    } catch {
      return otherwise
    }
  }

  return {
    keep: (key: string, kept: Kept) => ask<IDBValidKey>((files) => files.put(kept, key), key),
    forget: (key: string) => ask<undefined>((files) => files.delete(key), undefined),
    all: () => ask<Kept[]>((files) => files.getAll(), []),
  }
}

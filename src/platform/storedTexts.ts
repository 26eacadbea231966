import { localStore } from './storage'

/** A list of texts that all tabs of this device share. None stands there twice. */
export function storedTexts(key: string) {
  function read(): string[] {
    const texts = localStore.readJson<string[]>(key)
    return Array.isArray(texts) ? texts.filter((text) => typeof text === 'string' && text) : []
  }
  function write(texts: string[]) {
    if (texts.length) localStore.writeJson(key, [...new Set(texts)])
    else localStore.remove(key)
  }
  return {
    read,
    add: (...texts: string[]) => write([...read(), ...texts]),
    remove: (...texts: string[]) => write(read().filter((text) => !texts.includes(text))),
  }
}

import { posix } from 'node:path'
import { unpack } from '../archives.ts'
import { all, read } from './xml.ts'

/** Opens an office document: its main part, and what this one leads to. They may lie there under any names. */
export function openDocument(bytes: Uint8Array, ...kinds: string[]) {
  function linksOf(part: string) {
    const folder = posix.dirname(part)
    const place = posix.join(folder, '_rels', `${posix.basename(part)}.rels`)
    const links = all(read(unpack(bytes, (name) => name === place)[place]), 'Relationship')
    return links.map(({ attributes: { '@_Id': id = '', '@_Type': type = '', '@_Target': target = '' } }) => ({
      id,
      kind: posix.basename(type),
      place: posix.resolve('/', folder, target).slice(1),
    }))
  }

  const main = linksOf('').find(({ kind }) => kind === 'officeDocument')?.place ?? ''
  const links = linksOf(main).filter(({ kind }) => kinds.includes(kind))
  const wanted = new Set([main, ...links.map(({ place }) => place)])
  const parts = unpack(bytes, (name) => wanted.has(name))
  if (!parts[main]) throw new Error('This is no office document.')
  const placesByKind = new Map(links.map(({ kind, place }) => [kind, place]))
  const placesById = new Map(links.map(({ id, place }) => [id, place]))
  /** Each is read once: a small document may name one of them very often. */
  function partAt(place = '') {
    const part = parts[place]
    delete parts[place]
    return read(part)
  }
  return {
    main: partAt(main),
    partOf: (kind: string) => partAt(placesByKind.get(kind)),
    partWith: (id: string | undefined) => partAt(placesById.get(id ?? '')),
  }
}

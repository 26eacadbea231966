import path from 'node:path'

/**
 * The order of the house, from top to bottom: code imports what lies below it. Only types point up, so that no two
 * files ever need each other at run time.
 */
const floors = ['main', 'pages', 'features', 'ui', 'text', 'wire', 'platform', 'config']
const apart = ['boot', 'workspace.ts']
const source = `${path.sep}src${path.sep}`

function placeOf(file) {
  const at = file.lastIndexOf(source)
  if (at < 0) return null
  const [floor, room] = file.slice(at + source.length).split(path.sep)
  return { floor, room: ['features', 'pages'].includes(floor) ? room : null }
}

function targetOf(specifier, importer) {
  if (specifier.startsWith('@/'))
    return placeOf(path.join(importer.slice(0, importer.lastIndexOf(source)), 'src', specifier.slice(2)))
  if (specifier.startsWith('.')) return placeOf(path.resolve(path.dirname(importer), specifier))
  return null
}

function complaint(from, to) {
  if (from.floor === 'boot')
    return to?.floor === 'boot'
      ? null
      : 'The boot guardian must work when everything else fails: it imports only its own files.'
  if (!to) return null
  if (from.floor === 'pages' || to.floor === 'pages') return complaintAboutPages(from, to)
  if (to.floor.startsWith('workspace')) return null
  if (to.floor === 'features' && from.floor === 'features' && to.room !== from.room)
    return `The feature "${from.room}" reaches "${to.room}" through the workspace; only types may be imported.`
  if (floors.indexOf(to.floor) < floors.indexOf(from.floor))
    return `"${from.floor}" lies below "${to.floor}" and must not import from it; only types may point up.`
  return null
}

/** A page of its own starts alone, so it takes neither the application nor another page along. */
function complaintAboutPages(from, to) {
  if (from.floor !== 'pages') return `The page "${to.room}" has an address of its own: nothing else imports from it.`
  if (to.floor === 'pages')
    return [from.room, 'shared'].includes(to.room)
      ? null
      : `What "${to.room}" shares with other pages goes to pages/shared.`
  if (floors.indexOf(to.floor) > floors.indexOf('features')) return null
  return `The page "${from.room}" has an address of its own: it uses ui and what lies below, but not "${to.floor}".`
}

const onlyTypes = (node) =>
  node.importKind === 'type' ||
  (node.specifiers?.length > 0 && node.specifiers.every((one) => one.importKind === 'type'))

const importsPointDown = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const importer = context.filename
    const from = placeOf(importer)
    if (!from) return {}
    if (![...floors, ...apart].includes(from.floor))
      return {
        Program: (node) =>
          context.report({ node, message: `"${from.floor}" has no place in src: see "floors" in house.js.` }),
      }
    if (importer.endsWith('.test.ts')) return {}
    const check = (node) => {
      if (!node.source || typeof node.source.value !== 'string' || onlyTypes(node) || node.exportKind === 'type') return
      const message = complaint(from, targetOf(node.source.value, importer))
      if (message) context.report({ node, message })
    }
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: check,
    }
  },
}

export default { meta: { name: 'house' }, rules: { 'imports-point-down': importsPointDown } }

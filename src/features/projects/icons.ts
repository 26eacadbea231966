import { isImageIcon } from '@/text/icons'
import type { Project } from '@/wire/projects'

const defaultLogo = '/icon.svg'
const defaultEmoji = '📁'
const logo = (name: string) => `/project-icons/${name}.png`

/** The company's own projects, by the ids and codes under which they are known. */
const known: { keys: string[]; emoji: string; logo: string; otherLogoKeys?: string[] }[] = [
  { keys: ['tovin', 'tvn'], emoji: '⚡', logo: logo('tovin') },
  { keys: ['pendro', 'pnd'], emoji: '🥐', logo: logo('pendro') },
  { keys: ['drevmark', 'drv'], emoji: '🚗', logo: logo('drevmark') },
  { keys: ['yorun', 'yrv'], emoji: '🦉', logo: defaultLogo },
  { keys: ['holvet', 'hlv'], emoji: '🤖', logo: logo('holvet'), otherLogoKeys: ['tovin.holvet'] },
  { keys: ['tirun', 'trn'], emoji: '💹', logo: logo('tirun'), otherLogoKeys: ['tovin.tirun'] },
  { keys: ['kuloterin', 'klt'], emoji: '🧳', logo: logo('kuloterin') },
]

export function getProjectEmoji(idOrCode?: string | null): string {
  const key = (idOrCode ?? '').toLowerCase()
  return known.find(({ keys }) => keys.includes(key))?.emoji ?? defaultEmoji
}

export function getProjectLogoUrl(idOrCode?: string | null): string {
  const key = (idOrCode ?? '').toLowerCase()
  return (
    known.find(({ keys, otherLogoKeys }) => keys.includes(key) || otherLogoKeys?.includes(key))?.logo ?? defaultLogo
  )
}

const withLogo = ['tovin', 'tvn', 'pendro', 'pnd', 'drevmark', 'drv']

export function getProjectDisplayIcon(project?: Project | null): string {
  if (!project) return logo('tovin')
  if (isImageIcon(project.icon)) return project.icon
  const key = (project.id || project.code || project.name || '').toLowerCase()
  if (key.includes('holvet') || key === 'hlv') return logo('holvet')
  if (key.includes('tirun') || key === 'trn') return logo('tirun')
  if (withLogo.includes(key) || key.includes('kuloterin')) return getProjectLogoUrl(key)
  return project.icon || getProjectEmoji(key)
}

/** A name in two lines, broken where it has a joint: a dot, a space, or a capital inside a long word. */
export function displayLines(projectName?: string) {
  const full = (projectName || 'Tovin').trim()
  const [, line1 = full, line2 = ''] =
    /^([^.]*\.)(.*)$/s.exec(full) ??
    /^(\S+) (.*)$/s.exec(full) ??
    (full.length > 9 ? /^(\p{Lu}\p{Ll}+)(\p{Lu}.*)$/su.exec(full) : null) ??
    []
  return { line1, line2, full }
}

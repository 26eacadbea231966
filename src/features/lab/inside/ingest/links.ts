import type { DuviVozItem } from '@/wire/lab'

/** The parts of what was typed into the field for links. */
export const linksIn = (text: string) => text.split(/[\s,]+/).filter(Boolean)

const isOwnerAndName = (text: string) => /^[\w.-]{2,40}\/[\w.-]{2,60}$/.test(text)

const kinds: [test: (link: string) => boolean, label: string][] = [
  [(link) => link.includes('github.com/') || isOwnerAndName(link), '🐙 GitHub Reposu (README.md + Mimari Analiz)'],
  [(link) => link.includes('gitlab.com/'), '🦊 GitLab Reposu'],
  [(link) => link.includes('huggingface.co/'), '🤗 HuggingFace Model / Space'],
  [(link) => link.includes('pypi.org/project/'), '🐍 PyPI Python Paketi'],
  [(link) => link.includes('npmjs.com/package/'), '📦 NPM Paketi'],
  [(link) => link.includes('instagram.com/'), '🎬 Instagram Reels / Post'],
  [(link) => link.startsWith('http'), '🌐 Web / Araç Bağlantısı'],
]

/** Says what was typed, before it is sent. */
export function inputTypeOf(text: string): string {
  const links = linksIn(text)
  if (!links.length) return ''
  if (links.length > 1) return `📦 Çoklu Bağlantı (${links.length} Adet)`
  const link = links[0]!.toLowerCase()
  return kinds.find(([test]) => test(link))?.[1] ?? '🔎 Repo / Araç Araması'
}

const plain = (link = '') =>
  link
    .toLowerCase()
    .replace(/^https?:\/\/(?:www\.)?/, '')
    .replace(/(?:\.git)?\/?(?:[?#].*)?$/, '')

/** The links of which no find has come. */
export function linksWithout(items: readonly DuviVozItem[], links: readonly string[]): string[] {
  if (items.length >= links.length) return []
  const known = items.flatMap(({ name, repo_url, source_url }) => [name, repo_url, source_url]).map(plain)
  return links.filter(
    (link) => !known.some((one) => one !== '' && (one.includes(plain(link)) || plain(link).includes(one))),
  )
}

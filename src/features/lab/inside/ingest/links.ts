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

/** By its parts: "a/b" is in "/github.com/a/b/", and not in "/github.com/a/b-c/". */
const plain = (link: string) => {
  const parts = link
    .toLowerCase()
    .replace(/^https?:\/\/(?:www\.)?/, '')
    .split(/[/?#:]+/)
  return `/${parts.filter(Boolean).join('/')}/`.replace(/\.git(?=\/)/, '')
}
/** A word that is searched for may stand within a name. */
const sought = (link: string) => (/[/.:]/.test(link) ? plain(link) : link.toLowerCase())
const isSame = (one: string, link: string) => plain(one).includes(sought(link)) || plain(link).includes(plain(one))

/** The links of which no find has come. A find whose address is none of them is known by its name. */
export function linksWithout(items: readonly DuviVozItem[], links: readonly string[]): string[] {
  const isSent = (address = '') => address !== '' && links.some((link) => isSame(address, link))
  const known = items.map(({ name, repo_url, source_url }) => [repo_url, source_url].find(isSent) ?? name)
  const missing = links.filter((link) => !known.some((one) => isSame(one, link)))
  // A link may lead on to another address: the finds that are of none may be of those.
  return missing.length > known.filter((one) => !isSent(one)).length ? missing : []
}

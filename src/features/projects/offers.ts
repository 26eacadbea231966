import { sites } from '@/config/sites'
import type { Project } from '@/wire/projects'

/** Something that a project offers besides its conversations: a web site, its source code, an Android package. */
export interface ProjectOffer {
  kind: 'site' | 'source' | 'package'
  label: string
  address: string
  hint?: string
}

/** Whether a record means one of the company's products. Ids, codes and names have all been used for that. */
const isProduct =
  (id: string, code: string, word = id) =>
  (project: Project) =>
    project.id === id || project.code === code || (project.name ?? '').toLowerCase().includes(word)

const isKuloTerin = isProduct('kuloterin', 'KT')
const isYorun = isProduct('yorun', 'YORUN')
const isTirun = isProduct('tirun', 'TIRUN')
const isHolvet = isProduct('holvet', 'HLV')
const isPendro = isProduct('pendro', 'PNDR')
const isNuSol = isProduct('nu-sol', 'Quiro', 'nu sol')

const apk = (label: string, address: string): ProjectOffer => ({ kind: 'package', label, address })
const site = (label: string, address: string): ProjectOffer => ({ kind: 'site', label, address })

const hasSource = ({ id, path = '', github_repo }: Project) =>
  Boolean(github_repo) || id === 'tovin' || path.startsWith('/root/projects') || path.includes('/projects/')

/** What stands beside a project in the list. */
export function offersInList(project: Project, sourceAddress: string): ProjectOffer[] {
  const hint = 'GitHub Deposunu Yeni Sekmede Aç'
  const rows: [boolean, ProjectOffer][] = [
    [project.id === 'nu-sol', site('Web ↗', sites.nuSol)],
    [project.id === 'nu-sol', apk('APK', '/nu-sol.apk')],
    [hasSource(project) && sourceAddress !== '', { kind: 'source', label: 'GitHub', address: sourceAddress, hint }],
    [project.id === 'tovin', apk('SSH', '/tovin.ssh.apk')],
    [isKuloTerin(project), apk('APK', '/kuloterin.apk')],
    [isYorun(project), apk('APK', '/yorun.apk')],
    [isTirun(project), apk('APK', '/tirun.apk')],
    [isHolvet(project), apk('APK', '/holvet.apk')],
    [isPendro(project), site('Site ↗', sites.pendro)],
  ]
  return rows.filter(([applies]) => applies).map(([, offer]) => offer)
}

/** What the profile menu offers for the selected project: the first that applies, and a package beside a site. */
export function offersInMenu(project: Project | null): ProjectOffer[] {
  if (!project || project.id === 'tovin') return [apk('tovin.ssh Uygulamasını İndir', '/tovin.ssh.apk')]
  const nuSolPackage = isNuSol(project) ? [apk('Ivralo (Nu Sol) APK İndir', '/nu-sol.apk')] : []
  const rows: [(project: Project) => boolean, ProjectOffer][] = [
    [isKuloTerin, apk('KuloTerin APK İndir', '/kuloterin.apk')],
    [isYorun, apk('Tovin Yorun APK İndir', '/yorun.apk')],
    [isTirun, apk('Tirun Kuant Kokpiti APK İndir', '/tirun.apk')],
    [isHolvet, apk('Holvet APK İndir', '/holvet.apk')],
    [isPendro, site('Pendro Web Sitesini Aç', sites.pendro)],
    [isNuSol, site('Nu Sol Web Sitesini Aç', sites.nuSol)],
  ]
  const first = rows.find(([means]) => means(project))?.[1]
  return first ? [first, ...nuSolPackage] : []
}

/** Source code opens by its own link. The rest goes through what the page has for leaving the app and for packages. */
export function openOffer({ kind, address }: ProjectOffer, event: Event) {
  if (kind === 'package') window.downloadApkFile?.(address, address.slice(1), event)
  else window.openExternalWebUrl?.(address, event)
}

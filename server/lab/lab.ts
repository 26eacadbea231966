import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { Readable } from 'node:stream'
import sharp from 'sharp'
import { phases, researchStation } from '../../src/wire/lab.ts'
import type { DuviVozCatalog, DuviVozItem, FactoryHandoff, IngestRequest } from '../../src/wire/lab.ts'
import { projectNodes } from '../../src/features/lab/inside/filters/nodes.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { analyse, originOf } from './analysis.ts'
import { firstHandOffs } from './seed/handOffs.ts'

/** The site keeps a copy of the catalog for the time that there is no server; this one begins with it, too. */
const first: DuviVozCatalog = JSON.parse(
  readFileSync(new URL('../../public/repo_catalog.json', import.meta.url), 'utf8'),
)

const MOST_LINKS = 20
const unknownFind = 'Katalogda böyle bir kayıt yok.'

/** The repository lab: what was found, what the owner thinks of it, and the work that goes from station to station. */
export function createLab({ files, records }: Pick<Company, 'files' | 'records'>) {
  const finds = records.shelf<DuviVozItem>('lab_finds')
  const handOffs = records.shelf<FactoryHandoff>('lab_handoffs')

  function plant() {
    if (finds.list('first').length) return
    records.together(() => {
      for (const item of first.repos) finds.put(item.id, item, 'first')
      for (const handOff of firstHandOffs) handOffs.put(handOff.id, handOff)
    })
  }

  /** What the owner has brought stands before the rest, the newest first. */
  function listFinds(): DuviVozItem[] {
    plant()
    return [...finds.list('own').toReversed(), ...finds.list('first')]
  }

  function listHandOffs(): FactoryHandoff[] {
    plant()
    return handOffs.list().toReversed()
  }

  const catalog = (): DuviVozCatalog => {
    const repos = listFinds()
    return { ...first, repos, handoffs: listHandOffs(), stats: statsOf(repos) }
  }

  const stats = () => statsOf(listFinds())

  function find(id: string): DuviVozItem {
    plant()
    const item = finds.get(id)
    if (!item) throw new Refusal(404, unknownFind)
    return item
  }

  const isOwn = ({ id }: DuviVozItem) => id.startsWith('custom_')
  const keep = (item: DuviVozItem) => finds.put(item.id, item, isOwn(item) ? 'own' : 'first')

  function update(id: string, changes: Partial<DuviVozItem>) {
    keep({ ...find(id), ...changes })
  }

  function remove(id: string) {
    if (!isOwn(find(id))) throw new Refusal(403, 'Yalnızca sonradan eklenen kayıtlar silinebilir.')
    finds.remove(id)
  }

  async function ingest(request: IngestRequest): Promise<DuviVozItem[]> {
    const links = [...new Set(request.url.split(/[\s,]+/).filter(Boolean))]
    if (links.length > MOST_LINKS) throw new Refusal(400, `Tek seferde en fazla ${MOST_LINKS} bağlantı analiz edilir.`)
    const media = request.image_base64 ? await receiveMedia(request.image_base64, request.image_filename) : {}
    const origins = links.map(originOf).filter((origin) => origin !== null)
    if (links.length && !origins.length) throw new Refusal(422, `Bağlantı okunamadı: ${links.join(', ')}`)
    const noted = request.user_guidance || request.image_filename || request.raw_text
    if (!links.length) {
      if (!noted) throw new Refusal(400, 'Analiz edilecek bir şey gönderilmedi.')
      origins.push({ name: noted.slice(0, 60), type: 'Not & Görsel', source: 'Ekran Görüntüsü / Not' })
    }
    const items = origins.map((origin): DuviVozItem => {
      const isApproved = request.workflow_mode === 'auto_approve'
      return {
        ...origin,
        id: `custom_${randomUUID()}`,
        status: isApproved ? 'approved' : 'inbox',
        applied: false,
        ...analyse(origin, request, first),
        ...media,
      }
    })
    // Listed backwards, they stand in the order in which they were named.
    records.together(() => items.toReversed().forEach(keep))
    return items
  }

  async function receiveMedia(address: string, name: string): Promise<Partial<DuviVozItem>> {
    const [, type = '', content = ''] = /^data:([\w.+-]+\/[\w.+-]+)?(?:;[^,]*)?;base64,(.*)$/s.exec(address) ?? []
    const bytes = Buffer.from(content, 'base64')
    const isVideo = type.startsWith('video/') && bytes.subarray(4, 8).toString() === 'ftyp'
    const isPicture =
      !isVideo &&
      (await sharp(bytes)
        .metadata()
        .catch(() => null)) !== null
    if (!isVideo && !isPicture) throw new Refusal(422, 'Eklenen dosya bir görsel ya da video olarak açılamadı.')
    const { filename } = await files.receive(name || (isVideo ? 'video.mp4' : 'gorsel.png'), Readable.from([bytes]))
    const place = `/api/uploads/${filename}`
    return isPicture ? { media_preview_url: place } : { source_url: place }
  }

  function reanalyse(id: string, user_note: string): DuviVozItem {
    const item = find(id)
    const wishes = {
      user_guidance: user_note,
      target_group_id: item.group_id ?? 'auto',
      target_project: 'auto',
      target_phase: item.phase ?? phases.first,
      workflow_mode: 'guided' as const,
    }
    const { ai_proposal, target_projects, use_case, cons, pros } = analyse(item, wishes, first)
    const renewed = { ...item, user_note, ai_proposal, target_projects, use_case, cons, pros }
    keep(renewed)
    return renewed
  }

  function batchApply(scope: 'department' | 'project', value: string, onlyApproved: boolean, applied: boolean) {
    const items = listFinds()
    const inScope =
      scope === 'department'
        ? items.filter(({ department_code }) => (department_code || researchStation) === value)
        : projectNodes(first.projects, items)
            .filter(({ id }) => id === value)
            .flatMap(({ branches }) => branches.flatMap((branch) => branch.items))
    const changed = inScope.filter(
      (item) => Boolean(item.applied) !== applied && (!onlyApproved || item.status === 'approved'),
    )
    records.together(() => changed.forEach((item) => keep({ ...item, applied })))
    return changed.map(({ id }) => id)
  }

  function handOver(handOff: Omit<FactoryHandoff, 'id' | 'status'>): FactoryHandoff[] {
    plant()
    const id = randomUUID()
    handOffs.put(id, { ...handOff, id, status: handOff.auto_triggered ? 'auto_transferred' : 'awaiting_user_approval' })
    return listHandOffs()
  }

  function decide(id: string, status: 'approved' | 'returned_to_dev'): FactoryHandoff[] {
    plant()
    const handOff = handOffs.get(id)
    if (!handOff) throw new Refusal(404, 'Böyle bir devir yok.')
    handOffs.put(id, { ...handOff, status })
    return listHandOffs()
  }

  return { catalog, stats, update, remove, ingest, reanalyse, batchApply, handOver, decide }
}

export type Lab = ReturnType<typeof createLab>

function statsOf(items: readonly DuviVozItem[]) {
  const applied_count = items.filter(({ applied }) => applied).length
  return { total_repos: items.length, applied_count, pending_apply_count: items.length - applied_count }
}

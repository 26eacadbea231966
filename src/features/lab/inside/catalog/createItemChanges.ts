import { ref } from 'vue'
import { failureText } from '@/platform/requests/failures'
import { inTime, WORK_MS } from '@/platform/requests/patience'
import { phases, type DuviVozItem, type ItemStatus } from '@/wire/lab'
import type { Workspace } from '@/workspace'
import { once } from '../once'
import { createTelling } from '../telling'
import type { Catalog } from './createCatalog'
import { createChangeDelivery } from './createChangeDelivery'
import { withoutNulls } from './loadedItems'
import { changeableFields, forgetUntaken, saveDuviVozLocalOverride, type ChangeableField } from './overrides'

type Neighbours = Pick<Workspace, 'delivery' | 'server' | 'toast'>

interface BatchReply {
  updated_ids?: string[]
  updated_count?: number
  stats?: Record<string, unknown>
}

/** What the owner decides about a find. It shows at once, is remembered on the device and then told to the server. */
export function createItemChanges(workspace: Neighbours, catalog: Catalog) {
  const { server, toast } = workspace
  const { duviVozData } = catalog
  const reanalyzingRepoId = ref<string | null>(null)
  const delivery = createChangeDelivery(workspace, catalog)
  const { say, warn } = createTelling(toast)

  function keep(item: DuviVozItem, fields: ChangeableField[], words: string) {
    saveDuviVozLocalOverride(item, fields)
    delivery.tell(item.id, fields)
    say(words)
  }

  function updateDuviVozItem(item: DuviVozItem, status: ItemStatus | null, phase: string | null = null) {
    if (status) item.status = status
    if (phase) item.phase = phase
    const changed: ChangeableField[] = [...(status ? ['status' as const] : []), ...(phase ? ['phase' as const] : [])]
    keep(item, changed, `${item.name} durumu güncellendi.`)
  }

  function toggleDuviVozApplied(item: DuviVozItem) {
    item.applied = !item.applied
    const words = item.applied
      ? `✅ "${item.name}" Uygulananlar listesine taşındı!`
      : `⏳ "${item.name}" Uygulanmayı Bekleyenler listesine alındı.`
    keep(item, ['applied'], words)
  }

  function changeDuviVozDepartment(item: DuviVozItem, code: string) {
    item.department_code = code
    keep(item, ['department_code'], `${item.name} ${code} istasyonuna taşındı.`)
  }

  function changeDuviVozGroup(item: DuviVozItem, groupId: string) {
    item.group_id = groupId
    keep(item, ['group_id'], `${item.name} yeni departman grubuna taşındı.`)
  }

  /** Remembered with each letter: nothing is lost when the page is closed in the middle. */
  function typeNote(item: DuviVozItem, text: string) {
    item.user_note = text
    saveDuviVozLocalOverride(item, ['user_note'])
  }
  const saveDuviVozNote = (item: DuviVozItem) => keep(item, ['user_note'], 'Değerlendirme notun kaydedildi.')

  async function reanalyzeDuviVozItem(item: DuviVozItem) {
    if (!item.user_note?.trim())
      return warn('Lütfen önce kutuya kendi yorumunu veya hangi projede kullanmak istediğini yaz.')
    reanalyzingRepoId.value = item.id
    const before = { ...item }
    const { user_note, group_id, phase } = item
    const reply = await server.post<{ repo?: Partial<DuviVozItem> }>(
      '/api/repo-lab/reanalyze',
      {
        repo_id: item.id,
        user_note,
        group_id,
        phase,
      },
      inTime(WORK_MS),
    )
    if (reanalyzingRepoId.value === item.id) reanalyzingRepoId.value = null
    const found = reply.body?.repo
    if (!reply.ok || !found) return warn(reply.detail || 'Yeniden analiz sırasında hata oluştu.')
    const news = newsFor(item, before, found)
    Object.assign(item, news)
    const changed = changeableFields.filter((field) => field in news && news[field] !== before[field])
    if (changed.length) saveDuviVozLocalOverride(item, changed, true)
    say('🔄 Kullanım önerisi ve uyumluluk analizi senin yorumuna göre güncellendi!')
  }

  const deleteDuviVozItem = once(async (item: DuviVozItem) => {
    const reply = await server.delete(`/api/repo-lab/${encodeURIComponent(item.id)}`, inTime())
    if (!reply.ok) return warn(failureText(reply, 'Kayıt silinemedi; katalogda duruyor.'))
    forgetUntaken(item.id)
    duviVozData.value.repos = duviVozData.value.repos.filter(({ id }) => id !== item.id)
    say('Kayıt DuviVoz kataloğundan kaldırıldı.')
  })

  const batchApplyDuviVozStation = once(
    async (scope_type: 'department' | 'project', scope_value: string, label: string) => {
      const order = { scope_type, scope_value, only_approved: true, applied: true }
      const reply = await server.post<BatchReply>('/api/repo-lab/batch-apply', order, inTime())
      if (!reply.ok) return warn(reply.detail || 'Toplu uygulama sırasında hata oluştu.')
      const { updated_ids = [], updated_count = 0, stats } = reply.body ?? {}
      for (const item of duviVozData.value.repos) {
        if (!updated_ids.includes(item.id)) continue
        item.applied = true
        saveDuviVozLocalOverride(item, ['applied'], true)
      }
      if (stats) duviVozData.value.stats = stats
      say(`🚀 "${label}" içindeki ${updated_count} onaylı öğe topluca Uygulananlar'a geçirildi!`)
    },
  )

  return {
    reanalyzingRepoId,
    tellUntaken: delivery.tellUntaken,
    updateDuviVozItem,
    approve: (item: DuviVozItem) => updateDuviVozItem(item, 'approved', phases.first),
    toggleDuviVozApplied,
    changeDuviVozDepartment,
    changeDuviVozGroup,
    typeNote,
    saveDuviVozNote,
    reanalyzeDuviVozItem,
    deleteDuviVozItem,
    batchApplyDuviVozStation,
  }
}

/** An analysis brings new fields. What the owner has changed since it was asked for stays as he wants it. */
function newsFor(item: DuviVozItem, before: DuviVozItem, found: Partial<DuviVozItem>): Partial<DuviVozItem> {
  const isUntouched = (field: string) => item[field as keyof DuviVozItem] === before[field as keyof DuviVozItem]
  return Object.fromEntries(
    Object.entries(withoutNulls(found)).filter(([field]) => field !== 'id' && isUntouched(field)),
  )
}

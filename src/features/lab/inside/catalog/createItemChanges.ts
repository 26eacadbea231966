import { ref } from 'vue'
import { WORK_MS } from '@/platform/requests/patience'
import { phases, type DuviVozItem, type ItemStatus } from '@/wire/lab'
import type { Workspace } from '@/workspace'
import { once } from '../once'
import { createTelling } from '../telling'
import type { Catalog } from './createCatalog'
import { createChangeDelivery } from './createChangeDelivery'
import { changeableFields, forgetUntaken, rememberChange, rememberTaken, type ChangeableField } from './overrides'

type Neighbours = Pick<Workspace, 'toast'>

interface BatchReply {
  updated_ids?: string[]
  updated_count?: number
  stats?: Record<string, unknown>
}

/** What the owner decides about a find. It shows at once, is remembered on the device and then told to the server. */
export function createItemChanges(workspace: Neighbours, catalog: Catalog) {
  const { duviVozData, isFromServer, order, whyNot } = catalog
  const reanalyzingRepoId = ref<string | null>(null)
  const delivery = createChangeDelivery(workspace, catalog)
  const { say, warn } = createTelling(workspace.toast)

  function change(item: DuviVozItem, values: Partial<DuviVozItem>, words: string) {
    rememberChange(item, values, isFromServer.value)
    Object.assign(item, values)
    delivery.tell(item.id, Object.keys(values) as ChangeableField[])
    say(words)
  }

  const updateDuviVozItem = (item: DuviVozItem, status: ItemStatus | null, phase: string | null = null) =>
    change(item, { status: status || item.status, phase: phase || item.phase }, `${item.name} durumu güncellendi.`)

  function toggleDuviVozApplied(item: DuviVozItem) {
    const applied = !item.applied
    const words = applied
      ? `✅ "${item.name}" Uygulananlar listesine taşındı!`
      : `⏳ "${item.name}" Uygulanmayı Bekleyenler listesine alındı.`
    change(item, { applied }, words)
  }

  const changeDuviVozDepartment = (item: DuviVozItem, department_code: string) =>
    change(item, { department_code }, `${item.name} ${department_code} istasyonuna taşındı.`)

  const changeDuviVozGroup = (item: DuviVozItem, group_id: string) =>
    change(item, { group_id }, `${item.name} yeni departman grubuna taşındı.`)

  /** Remembered with each letter: nothing is lost when the page is closed in the middle. */
  function typeNote(item: DuviVozItem, user_note: string) {
    rememberChange(item, { user_note }, isFromServer.value)
    item.user_note = user_note
  }

  /** Another device may have written on meanwhile: what stands there then is read before ours is told. */
  function saveDuviVozNote() {
    void delivery.readAndTell()
    say('Değerlendirme notun kaydedildi.')
  }

  const find = (id: string) => duviVozData.value.repos.find((item) => item.id === id)

  async function reanalyzeDuviVozItem({ id, user_note: typed }: DuviVozItem) {
    if (!typed?.trim()) return warn('Lütfen önce kutuya kendi yorumunu veya hangi projede kullanmak istediğini yaz.')
    reanalyzingRepoId.value = id
    // The server keeps the note that goes along: it must not take the place of a longer one.
    await delivery.readAndTell()
    const before = { ...find(id) }
    const { user_note, group_id, phase } = before
    const question = { repo_id: id, user_note, group_id, phase }
    const reply = await order<{ repo?: Partial<DuviVozItem> }>('POST', 'reanalyze', question, WORK_MS)
    if (reanalyzingRepoId.value === id) reanalyzingRepoId.value = null
    const found = reply.body?.repo
    if (!reply.ok || !found) return warn(whyNot(reply, 'Yeniden analiz sırasında hata oluştu.'))
    const item = find(id)
    if (!item) return
    const news = newsFor(item, before, found)
    Object.assign(item, news)
    const changed = changeableFields.filter((field) => field in news && news[field] !== before[field])
    if (changed.length) rememberTaken(id, Object.fromEntries(changed.map((field) => [field, news[field]])))
    say('🔄 Kullanım önerisi ve uyumluluk analizi senin yorumuna göre güncellendi!')
  }

  const deleteDuviVozItem = once(async (item: DuviVozItem) => {
    const reply = await order('DELETE', encodeURIComponent(item.id))
    if (!reply.ok) return warn(whyNot(reply, 'Kayıt silinemedi; katalogda duruyor.'))
    forgetUntaken(item.id)
    duviVozData.value.repos = duviVozData.value.repos.filter(({ id }) => id !== item.id)
    say('Kayıt DuviVoz kataloğundan kaldırıldı.')
  })

  const batchApplyDuviVozStation = once(
    async (scope_type: 'department' | 'project', scope_value: string, label: string) => {
      const scope = { scope_type, scope_value, only_approved: true, applied: true }
      const reply = await order<BatchReply>('POST', 'batch-apply', scope)
      if (!reply.ok) return warn(whyNot(reply, 'Toplu uygulama sırasında hata oluştu.'))
      const { updated_ids = [], updated_count = 0, stats } = reply.body ?? {}
      for (const item of duviVozData.value.repos) {
        if (!updated_ids.includes(item.id)) continue
        item.applied = true
        rememberTaken(item.id, { applied: true })
      }
      if (stats) duviVozData.value.stats = stats
      say(`🚀 "${label}" içindeki ${updated_count} onaylı öğe topluca Uygulananlar'a geçirildi!`)
    },
  )

  return {
    reanalyzingRepoId,
    readAndTell: delivery.readAndTell,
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
function newsFor(item: DuviVozItem, before: Partial<DuviVozItem>, found: Partial<DuviVozItem>): Partial<DuviVozItem> {
  const isUntouched = (field: string) => item[field as keyof DuviVozItem] === before[field as keyof DuviVozItem]
  return Object.fromEntries(Object.entries(found).filter(([field]) => field !== 'id' && isUntouched(field)))
}

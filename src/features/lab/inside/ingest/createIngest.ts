import { computed, reactive, ref, toRefs } from 'vue'
import { carriesFiles } from '@/platform/clipboard'
import { readAsDataUrl } from '@/platform/files/bytes'
import { WORK_MS } from '@/platform/requests/patience'
import { createDrafts } from '@/ui/fields/drafts'
import { largestIngestFile, phases, type DuviVozItem, type IngestRequest, type WorkflowMode } from '@/wire/lab'
import type { Workspace } from '@/workspace'
import type { Catalog } from '../catalog/createCatalog'
import { withIds } from '../catalog/loadedItems'
import type { Filters } from '../filters/createFilters'
import type { ChatPrompts } from '../handOffs/createChatPrompts'
import { createTelling } from '../telling'
import { inputTypeOf, linksIn, linksWithout } from './links'

type Neighbours = Pick<Workspace, 'lab' | 'toast'>

interface IngestReply {
  repos?: DuviVozItem[]
  repo?: DuviVozItem
  stats?: Record<string, unknown>
}

const MEGABYTE = 1024 * 1024
const tooLarge = `Dosya çok büyük: en fazla ${largestIngestFile / MEGABYTE} MB olabilir.`

/** Takes new finds into the lab: links, a note, a picture. The server's analysis makes items of them. */
export function createIngest({ lab, toast }: Neighbours, catalog: Catalog, filters: Filters, chat: ChatPrompts) {
  const { duviVozData, selectedMindMapRepo } = catalog
  const isSubmittingDuviVozIngest = ref(false)
  const drafts = createDrafts()
  const duviVozIngestForm = reactive({
    url: drafts.field(() => 'find link'),
    rawText: drafts.field(() => 'find text'),
    userGuidance: drafts.field(() => 'find note'),
    targetGroupId: 'auto',
    targetProject: 'auto',
    targetPhase: phases.first as string,
    workflowMode: 'hybrid' as WorkflowMode,
    ...toRefs(lab.duviVozIngestForm),
  })
  const detectedDuviVozInputType = computed(() => inputTypeOf(duviVozIngestForm.url))
  const { say, warn } = createTelling(toast)

  async function pasteClipboardToDuviVozUrl() {
    try {
      const text = (await navigator.clipboard.readText()).trim()
      if (!text) return
      duviVozIngestForm.url = text
      say('Panodaki bağlantı yapıştırıldı.')
    } catch {
      warn('Pano erişimi için doğrudan kutuya yapıştırabilirsin.')
    }
  }

  /** Answers whether the file is in the form now. */
  async function attachFile(file: File, name: string): Promise<boolean> {
    if (file.size > largestIngestFile) return (warn(tooLarge), false)
    const imageBase64 = await readAsDataUrl(file).catch(() => null)
    if (!imageBase64) return (warn('Dosya okunamadı. Başka bir dosya seçebilirsin.'), false)
    const imagePreview = file.type.startsWith('image/') ? imageBase64 : null
    Object.assign(duviVozIngestForm, { imageBase64, imageFilename: name, imagePreview })
    return true
  }

  async function onDuviVozFileChange({ target }: Event) {
    const picker = target as HTMLInputElement
    const file = picker.files?.[0]
    if (!file) return
    await attachFile(file, file.name || 'ekran_goruntusu.png')
    // The same file can be picked again after it was taken away.
    picker.value = ''
  }

  async function onDuviVozPaste({ clipboardData }: ClipboardEvent) {
    if (!carriesFiles(clipboardData)) return
    const picture = [...clipboardData!.items].find(({ type }) => type.includes('image'))?.getAsFile()
    if (picture && (await attachFile(picture, `pano_gorseli_${Date.now()}.png`)))
      say('Panodaki ekran görüntüsü eklendi.')
  }

  function clearDuviVozImage() {
    Object.assign(duviVozIngestForm, { imageBase64: null, imageFilename: '', imagePreview: null })
  }

  /** It is no picture, or of a kind that only the server can read: that one decides. */
  function dropPreview() {
    duviVozIngestForm.imagePreview = null
    warn('Bu dosyanın önizlemesi açılamadı. Görsel değilse analiz edilemez.')
  }

  function flawOf({ url, user_guidance, workflow_mode, image_base64 }: IngestRequest): string {
    if (!url && !user_guidance && !image_base64)
      return 'Lütfen bir Repo linki (GitHub/GitLab/HF), Reels bağlantısı, görsel veya açıklama girin.'
    if (workflow_mode === 'guided' && !user_guidance)
      return 'Yönlendirme Odaklı modda lütfen bu repoyu/içeriği hangi proje/alan için düşündüğünü kısaca yaz.'
    // As a data address, four letters carry three bytes.
    return image_base64 && (image_base64.length * 3) / 4 > largestIngestFile + MEGABYTE ? tooLarge : ''
  }

  async function submitDuviVozIngest() {
    if (isSubmittingDuviVozIngest.value) return
    const sent = { ...duviVozIngestForm }
    const request: IngestRequest = {
      url: sent.url.trim(),
      raw_text: sent.rawText,
      user_guidance: sent.userGuidance.trim(),
      target_group_id: sent.targetGroupId,
      target_project: sent.targetProject,
      target_phase: sent.targetPhase,
      workflow_mode: sent.workflowMode,
      image_base64: sent.imageBase64,
      image_filename: sent.imageFilename,
    }
    const flaw = flawOf(request)
    if (flaw) return warn(flaw)

    isSubmittingDuviVozIngest.value = true
    const reply = await catalog.order<IngestReply>('POST', 'ingest', request, WORK_MS)
    isSubmittingDuviVozIngest.value = false
    if (!reply.ok) return warn(catalog.whyNot(reply, 'İçerik analiz edilemedi.'))
    if (!reply.body) return warn('Analiz sırasında hata oluştu.')
    const { repos, repo, stats } = reply.body
    const found = repos?.length ? repos : repo ? [repo] : []
    if (!found.length) return
    if (stats) duviVozData.value.stats = stats
    const missing = linksWithout(found, linksIn(request.url))
    show(found)
    emptyForm(sent, missing)
    say(outcome(found, missing))
  }

  function show(found: readonly DuviVozItem[]) {
    const items = withIds(found)
    const ids = new Set(items.map(({ id }) => id))
    duviVozData.value.repos = [...items, ...duviVozData.value.repos.filter(({ id }) => !ids.has(id))]
    // Read back from the catalog, which alone is followed by the screens.
    selectedMindMapRepo.value = duviVozData.value.repos[0]!
    filters.duviVozSelectedGroup.value = items.length === 1 ? (items[0]!.group_id ?? 'all') : 'all'
    filters.duviVozSelectedProject.value = 'all'
  }

  /** What was typed or picked while the analysis ran stays, and so do links of which nothing came. */
  function emptyForm(sent: typeof duviVozIngestForm, missing: readonly string[]) {
    const form = duviVozIngestForm
    const hasMore = form.url !== sent.url || form.userGuidance !== sent.userGuidance
    if (form.url === sent.url) form.url = missing.join(' ')
    if (form.rawText === sent.rawText) form.rawText = ''
    if (form.userGuidance === sent.userGuidance) form.userGuidance = ''
    if (form.imageBase64 === sent.imageBase64) clearDuviVozImage()
    if (!missing.length && !hasMore) lab.showDuviVozIngestDrawer.value = false
  }

  function sendIngestDirectlyToTovinChat() {
    const { url, userGuidance, workflowMode } = duviVozIngestForm
    chat.handToChat(promptForIngest(url.trim(), userGuidance.trim(), workflowMode))
  }

  return {
    isSubmittingDuviVozIngest,
    duviVozIngestForm,
    detectedDuviVozInputType,
    pasteClipboardToDuviVozUrl,
    onDuviVozFileChange,
    onDuviVozPaste,
    clearDuviVozImage,
    dropPreview,
    submitDuviVozIngest,
    sendIngestDirectlyToTovinChat,
  }
}

function outcome(found: readonly DuviVozItem[], missing: readonly string[]): string {
  const what = found.length > 1 ? `${found.length} repo` : `"${found[0]!.name}"`
  const rest = missing.length ? ` Analiz edilemeyen ${missing.length} bağlantı kutuda duruyor.` : ''
  return `✅ ${what} analiz edildi ve Zihin Haritası / Gelen Kutusu'na eklendi!${rest}`
}

function promptForIngest(link: string, note: string, mode: WorkflowMode): string {
  const request =
    mode === 'guided' && note
      ? [
          `Benim Yönlendirmem / Hedefim: ${note}`,
          'Lütfen bu içeriği doğrudan benim yönlendirmeme göre analiz edip DuviVoz kataloğuna ekle.',
        ]
      : [
          ...(note ? [`İlk Notum: ${note}`] : []),
          'Lütfen bu içeriği (ve varsa ekran görüntüsünü/videoyu) çözüp içindeki repoları tespit et, hangi projemizde/alanımızda kullanabileceğimize dair önerini oluştur ve DuviVoz kataloğuna ekle.',
        ]
  return ['🧪 [DuviVoz Yeni Reels / Görsel Analiz Talebi]', link && `Bağlantı: ${link}`, ...request].join('\n')
}

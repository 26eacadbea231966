/*
 * Holds the state of the map (mode, focus, folded and opened branches, hovered leaf) and derives
 * from it one computed graph that both the drawing and the exports read. The toggles and the focus
 * only change refs and reactive records; the layout then follows by itself, and whatever needs the
 * new drawing waits for nextTick. The selection belongs to the catalog and is shared with it. Both
 * exports serialize the drawn element first, then either save a file or hand the PNG to the chat.
 */
import { computed, nextTick, reactive, ref, shallowRef } from 'vue'
import { saveFile } from '@/platform/files/saving'
import { keysInUse } from '@/ui/keys/keysInUse'
import type { DuviVozItem } from '@/wire/lab'
import type { Workspace } from '@/workspace'
import type { Catalog } from '../catalog/createCatalog'
import type { Filters } from '../filters/createFilters'
import { createTelling } from '../telling'
import { createMapView } from './createMapView'
import { drawPng, serializeMindMapSvgString, svgFile } from './exporting'
import type { MindMapItemLeaf, MindMapLeafNode } from './graph'
import { layOutMindMap } from './layOutMindMap'

type Neighbours = Pick<Workspace, 'attachments' | 'composer' | 'lab' | 'screens' | 'toast'>

/** The catalog as a drawing in which one can walk about, and which can be taken along. */
export function createMindMap(workspace: Neighbours, catalog: Catalog, filters: Filters) {
  const { selectedMindMapRepo } = catalog
  const duviVozMindMapMode = ref<'departments' | 'projects'>('departments')
  const mindMapVisualStyle = ref<'organic' | 'tree'>('organic')
  const mindMapShowAllLeaves = ref(false)
  // Keyed by sub-branch; a missing key counts as folded. It isn't returned, so
  // toggleMindMapRoleExpand is the one way to change it from outside.
  const mindMapExpandedRoles = reactive<Record<string, boolean>>({})
  // Keyed by branch; a missing key counts as open, so new branches need no entry.
  const collapsedMindMapBranches = reactive<Record<string, boolean>>({})
  const mindMapFullscreen = ref(false)
  const mindMapFocusKey = ref<string | null>(null)
  const mindMapLivePulse = ref(true)
  const mindMapHoverLeaf = shallowRef<MindMapItemLeaf | null>(null)
  // The caller has to put the element here whose direct svg children are the layers; while it is
  // null, an export ends with a warning.
  const mindMapSvgRef = shallowRef<HTMLElement | null>(null)
  const isExportingMindMap = ref(false)
  const detailPanel = shallowRef<HTMLElement | null>(null)

  /** As one text it stays the same while a note is written. */
  const noted = computed(() =>
    catalog.duviVozData.value.repos.flatMap(({ id, user_note }) => (user_note ? [id] : [])).join('\n'),
  )
  // Built from the joined text and not from the repos, so only an id that gains or loses its note
  // matters to it. The ids must hold no line break.
  const notedIds = computed(() => new Set(noted.value.split('\n')))

  // The whole layout runs again when something it has read changes. The two records go in as they
  // are, so the keys looked up inside the layout are tracked too. Hover, style and fullscreen are
  // left out on purpose of cost: they change without a new layout.
  const visualMindMapGraph = computed(() =>
    layOutMindMap({
      mode: duviVozMindMapMode.value,
      departments: filters.mindMapDepartmentNodes.value,
      projects: filters.mindMapProjectNodes.value,
      collapsed: collapsedMindMapBranches,
      expanded: mindMapExpandedRoles,
      showsAllLeaves: mindMapShowAllLeaves.value,
      focusKey: mindMapFocusKey.value,
      selectedId: selectedMindMapRepo.value?.id,
      notedIds: notedIds.value,
      isSynergyPeer: filters.isSynergyPeer.value,
      appliedCount: catalog.appliedRepoCount.value,
      pendingCount: catalog.pendingApplyRepoCount.value,
    }),
  )
  const view = createMapView(visualMindMapGraph)
  const { say, warn } = createTelling(workspace.toast, 'Zihin Haritası')

  // The view is given the key before the flag flips, while the graph still has the old positions.
  // The other way round it would meet the graph already laid out anew.
  function toggleMindMapBranch(key: string) {
    view.hold(key)
    collapsedMindMapBranches[key] = !collapsedMindMapBranches[key]
  }

  function toggleMindMapRoleExpand(key: string) {
    view.hold(key)
    mindMapExpandedRoles[key] = !mindMapExpandedRoles[key]
  }

  // The hovered leaf is dropped because it may not be on the map that comes next.
  function focusOn(key: string | null) {
    mindMapFocusKey.value = key
    mindMapHoverLeaf.value = null
    // The map is drawn anew first.
    void nextTick(view.centre)
  }

  // An empty key, or the key already in focus, leads back to the whole map, so a second call with
  // the same key undoes the first. Without a title the focus changes silently.
  function toggleMindMapFocus(key: string, title = '') {
    if (!key || key === mindMapFocusKey.value) {
      focusOn(null)
      return say('🌐 Tüm Ekosistem Zihin Haritası görünümüne dönüldü.')
    }
    focusOn(key)
    if (title)
      workspace.toast.showGuideToast(
        `🔍 "${title}" alt haritasına odaklanıldı! Merkeze tıklayarak tüm haritaya dönebilirsin.`,
        'Odak Modu',
      )
  }

  // Without a focus nothing happens, so the view isn't centred again for no reason.
  function clearMindMapFocus() {
    if (mindMapFocusKey.value) focusOn(null)
  }

  // A focus key names a branch of one mode and would mean nothing in the other. Both changes fall
  // into the same tick.
  function showMode(mode: typeof duviVozMindMapMode.value) {
    duviVozMindMapMode.value = mode
    clearMindMapFocus()
  }

  // The detail has to be rendered for the new item before it can be scrolled to or focused.
  function selectMindMapRepo(item: DuviVozItem) {
    selectedMindMapRepo.value = item
    void nextTick(showDetail)
  }

  /** Beside the map the column may have been scrolled on; where there is no room beside it, what was chosen lies below. */
  function showDetail() {
    // Null as long as no detail is mounted.
    const panel = detailPanel.value
    if (!panel) return
    panel.parentElement!.scrollTop = 0
    // Between a node and its detail stand hundreds of others.
    if (keysInUse()) panel.focus({ preventScroll: true })
    // In a window 900 high, a panel starting at 700 is scrolled to and one starting at 120 stays.
    // The focus above must not scroll, or it would jump ahead of this smooth movement.
    if (panel.getBoundingClientRect().top > window.innerHeight / 2) panel.scrollIntoView({ behavior: 'smooth' })
  }

  // A pill has no find to show, so entering one leaves the hovered leaf as it was.
  const onMindMapLeafHover = (leaf: MindMapLeafNode) => {
    if (!leaf.isMorePill) mindMapHoverLeaf.value = leaf
  }
  const onMindMapLeafLeave = () => void (mindMapHoverLeaf.value = null)

  // The middle part is "res" for the focus key RES, and the mode where nothing is in focus. The
  // milliseconds keep later files apart.
  const fileName = (ending: string) =>
    `tovin-zihin-haritasi-${mindMapFocusKey.value?.toLowerCase() ?? duviVozMindMapMode.value}-${Date.now()}.${ending}`

  // Gives the warning itself, so callers simply stop on null.
  function drawnMap(): string | null {
    const text = serializeMindMapSvgString(mindMapSvgRef.value, visualMindMapGraph.value)
    if (!text) warn('Görsel Beyin Haritası tuvali bulunamadı.')
    return text
  }

  function exportMindMapAsSvg() {
    try {
      const text = drawnMap()
      if (!text) return
      saveFile(svgFile(text), fileName('svg'))
      say('📐 Beyin Haritası vektörel SVG olarak indirildi!')
    } catch (error) {
      console.warn('[Mind map]', error)
      warn('SVG dışa aktarma sırasında hata oluştu.')
    }
  }

  async function exportMindMapAsPng(toChat = false) {
    // Drawing takes a while, and a second call during it is dropped rather than queued.
    if (isExportingMindMap.value) return
    isExportingMindMap.value = true
    try {
      const text = drawnMap()
      if (!text) return
      // No await lies between the serializing and this second reading of the graph, so the size
      // fits the text.
      const png = await drawPng(text, visualMindMapGraph.value)
      // Runs inside the try: an error thrown while handing over is reported like a failed export.
      if (toChat) return handToChat(png)
      saveFile(png, fileName('png'))
      say('📸 Beyin Haritası yüksek çözünürlüklü PNG olarak indirildi!')
    } catch (error) {
      console.warn('[Mind map]', error)
      warn('PNG dışa aktarma sırasında hata oluştu.')
    } finally {
      // Also reached by the early returns above; without it one missing drawing would block all
      // later PNG exports.
      isExportingMindMap.value = false
    }
  }

  function handToChat(png: Blob) {
    const { attachments, composer, lab, screens } = workspace
    const { rootTitle, rootSubtitle } = visualMindMapGraph.value
    lab.showDuviVozModal.value = false
    attachments.attachFileToChatAndDuviVoz(png, fileName('png'), 'image/png', true)
    // Text already in the input is kept, and the chat is merely shown and focused. Only an input
    // that is empty after cleaning gets the ready-made question about the map.
    if (composer.cleanPromptText(composer.inputPrompt.value)) {
      screens.switchMainScreen('chat')
      void nextTick(() => composer.focusChatInput())
    } else
      void composer.preparePrompt(
        `🧠 [Zihin Haritası Görünümü: ${rootTitle} — ${rootSubtitle}]\n` +
          'Ekli zihin haritası üzerindeki departman, ajan ve repo/skill yerleşimlerini inceleyip değerlendirir misin?',
      )
    say('🖼️ Beyin Haritası PNG olarak sohbete eklendi!')
  }

  return {
    duviVozMindMapMode,
    mindMapVisualStyle,
    mindMapShowAllLeaves,
    collapsedMindMapBranches,
    mindMapFullscreen,
    mindMapFocusKey,
    mindMapLivePulse,
    mindMapHoverLeaf,
    mindMapSvgRef,
    detailPanel,
    isExportingMindMap,
    visualMindMapGraph,
    mindMapPanZoom: view.panZoom,
    mindMapZoom: view.panZoom.zoom,
    zoomMindMap: view.panZoom.zoomBy,
    resetMindMapView: view.reset,
    showMode,
    toggleMindMapBranch,
    toggleMindMapRoleExpand,
    toggleMindMapFocus,
    clearMindMapFocus,
    selectMindMapRepo,
    onMindMapLeafHover,
    onMindMapLeafLeave,
    exportMindMapAsSvg,
    exportMindMapAsPng,
  }
}

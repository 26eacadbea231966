/*
 * Creates the state that the studio's screens share and passes it down by injection. The current
 * screen is just one field of it, so switching screens leaves texts, attachments and language
 * choices untouched. Actions change the fields directly and confirm with a toast. The root
 * component calls provideStudio once, and components below it call useStudio.
 */
import { inject, type InjectionKey, provide, reactive, ref } from 'vue'
import { useNotice } from '../shared/notice'

export type Screen = 'doc_reader' | 'live_translator' | 'meetings_archive'
export type ReaderState = 'idle' | 'typing' | 'recording' | 'draft'

/**
 * Has an entry for each ReaderState. The type checks the ids that are listed but doesn't notice a
 * missing one, so extend both together.
 */
export const readerStates: { id: ReaderState; name: string; icon: string }[] = [
  { id: 'idle', name: 'Boşta (Ses Küresi)', icon: '🎙️' },
  { id: 'typing', name: 'Yazma & Dosyalar', icon: '✍️' },
  { id: 'recording', name: 'Ses Kaydı', icon: '🔴' },
  { id: 'draft', name: 'ZIZ Taslak', icon: '✨' },
]

/** The last two fields are what a chosen option adds. */
export const mockAttOptions = [
  { type: 'camera', icon: '📸', label: 'Kamera ile Çek', name: 'kamera_fotografi.jpg', size: '1.2 MB' },
  { type: 'image', icon: '🖼️', label: 'Galeri / Görsel', name: 'tasarim_revizyonu.png', size: '840 KB' },
  { type: 'zip', icon: '📦', label: 'ZIP / Arşiv Paketi', name: 'holvet_ekler.zip', size: '3.4 MB' },
  { type: 'file', icon: '📄', label: 'Belge / Kod Dosyası', name: 'specifications.pdf', size: '420 KB' },
]

/** What the three screens share. Leaving one of them keeps everything as it was. */
function createStudio() {
  const { notice: toastMsg, notify: triggerToast } = useNotice(2600)
  const currentScreen = ref<Screen>('doc_reader')
  const isReaderFullscreen = ref(false)

  // Affects only which message sendReaderPrompt shows.
  const isLockedDemo = ref(true)
  const activeReaderState = ref<ReaderState>('idle')
  const showReaderAttMenu = ref(false)
  const readerPromptText = ref('Canlı tercüme modülüne arka plan gürültü filtresi ekle.')
  const readerDraftText = ref(
    'Canlı tercüme ekranında mikrofon kazancını otomatik ayarla; kalabalık ortamlarda arka plan gürültüsünü filtrele ve konuşanın sesini öne çıkar.',
  )
  const readerAttachments = ref([{ icon: '🖼️', name: 'holvet_split_screen.png', size: '840 KB' }])

  // Copies the three fields that an attachment has and leaves out type and label, which serve the
  // menu. Choosing the same option twice adds two entries, as duplicates are not filtered. The
  // menu closes after each choice.
  function addReaderAttachment({ icon, name, size }: (typeof mockAttOptions)[number]) {
    readerAttachments.value.push({ icon, name, size })
    showReaderAttMenu.value = false
    triggerToast(`📎 ${name} eklendi!`)
  }

  // Ends in the idle state whichever message is shown. The prompt text, draft and attachments are
  // kept, so they are still there when the user goes back to typing.
  function sendReaderPrompt() {
    triggerToast(
      isLockedDemo.value
        ? '⚡ İstem gönderildi! "Tovin.Holvet" kilitli olduğu için otomatik #2 nolu devam sohbetine aktarıldı.'
        : '🚀 İstem başarıyla gönderildi!',
    )
    activeReaderState.value = 'idle'
  }

  const isUpperFlipped = ref(true)
  const upperLang = ref('el')
  const lowerLang = ref('tr')
  const upperVoiceGender = ref<'female' | 'male'>('female')
  const lowerVoiceGender = ref<'female' | 'male'>('female')
  const lowerCompiledText = ref('Harika, mühendislik detaylarını konuşalım.')

  // Takes the toast text from the caller, so the wording can differ by where the screen was opened
  // from.
  function openScreen(screen: Screen, toast: string) {
    currentScreen.value = screen
    triggerToast(toast)
  }

  // The refs are unwrapped, so components use studio.currentScreen without .value and can bind to
  // it. Destructuring the record would cut plain values such as strings and booleans off from
  // later changes.
  return reactive({
    toastMsg,
    triggerToast,
    currentScreen,
    openScreen,
    isReaderFullscreen,
    isLockedDemo,
    activeReaderState,
    showReaderAttMenu,
    readerPromptText,
    readerDraftText,
    readerAttachments,
    addReaderAttachment,
    sendReaderPrompt,
    isUpperFlipped,
    upperLang,
    lowerLang,
    upperVoiceGender,
    lowerVoiceGender,
    lowerCompiledText,
  })
}

type Studio = ReturnType<typeof createStudio>
/**
 * The typed key lets inject return a Studio without a cast. A Symbol is unique, so it can't
 * collide with another provided value.
 */
const key: InjectionKey<Studio> = Symbol('studio')

/**
 * Each call builds a fresh studio. Calling it again in a nested component would give the parts
 * below that one a separate state.
 */
export function provideStudio() {
  const studio = createStudio()
  provide(key, studio)
  return studio
}

/**
 * Needs an ancestor that called provideStudio; without one the result is undefined despite its
 * type.
 */
export const useStudio = () => inject(key)!

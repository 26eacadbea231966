import type { Workspace } from '@/workspace'

type Neighbours = Pick<Workspace, 'composer' | 'projects' | 'toast'>

const FILL_AFTER_MS = 300
const example =
  'Holvet interaktif maketine tıkladığımda doküman görüntüleyicisinde oluşan adres sorunundan dolayı ekrana görüntü gelmiyor. Bu adres/bağlantı hatasını gidererek doküman görüntüleyicisinin düzgün çalışmasını sağla.'

/** Requests about this application belong to the project in which it is developed. */
export function createRootProject(workspace: Neighbours) {
  async function transferPromptToTovinProject(customPrompt?: unknown) {
    const { composer, projects, toast } = workspace
    const root = projects.projectsList.value.find(({ id }) => id === 'tovin')
    if (!root) return toast.showGuideToast('Tovin projesi bulunamadı.', 'Hata', '⚠️')
    const given = typeof customPrompt === 'string' ? customPrompt.trim() : ''
    const prompt = given || composer.inputPrompt.value.trim() || example
    await projects.selectProject(root)
    toast.showGuideToast('⚡ Tovin projesine geçildi! İsteminizi doğrudan gönderebilirsiniz.', "Tovin'ya Aktarıldı")
    setTimeout(() => fillComposer(prompt), FILL_AFTER_MS)
  }

  /** What was written there, before or in the meantime, stays behind it. */
  function fillComposer(prompt: string) {
    const { composer } = workspace
    if (!composer.inputPrompt.value.includes(prompt)) composer.returnToWriter({ text: prompt })
    composer.focusChatInput()
  }

  return { transferPromptToTovinProject }
}

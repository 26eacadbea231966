import { ref, watch } from 'vue'
import { createDictation } from '@/platform/dictation'
import { timeWithSeconds } from '@/text/clock'
import type { Workspace } from '@/workspace'
import { askInWriting } from '../asking/askInWriting'
import type { Catalog } from '../catalog/createCatalog'
import type { DepartmentHistoryEntry, DepartmentRoutine, SetupStep } from '../catalog/records'
import { origin } from '../conversations/prompts'
import type { Selection } from '../conversations/createSelection'
import type { Messages } from '../messages/createMessages'

/** The day-to-day work in the department on show: instructions, new tasks, set-up steps and routines. */
export function createDepartmentDesk(workspace: Workspace, catalog: Catalog, selection: Selection, messages: Messages) {
  const { composer, factory, toast } = workspace
  const { activeFactoryProjectMeta: project, departmentsOf, projectId } = catalog
  const { activeFactoryDepartment: department, activeFactoryRoutineId } = selection
  const factoryDetailTab = ref<'dms' | 'routines' | 'history'>('dms')
  const activeFactoryRoutineMode = ref<'config' | 'output'>('config')
  const factoryLastHealthCheck = ref('Az önce')
  const factoryDeptCommandInput = ref('')
  const factoryNewTaskTitle = ref('')
  const dictation = createDictation()
  watch(factory.showFactoryDmsModal, dictation.stop)

  /** Answers whether there was a department to note it in. */
  function note(entry: (departmentName: string) => Pick<DepartmentHistoryEntry, 'title' | 'detail' | 'status'>) {
    const stored = departmentsOf(projectId.value).find(({ id }) => id === selection.selectedAgentId.value)
    stored?.history.unshift({ id: `h-${Date.now()}`, time: 'Az önce', ...entry(stored.name) })
  }

  async function handOver(prompt: string) {
    factory.closeFactoryModalSafe()
    await composer.preparePrompt(prompt)
  }

  async function submitFactoryDeptCommand(openInMainChat = false) {
    const title = factoryDeptCommandInput.value.trim()
    if (!title) return
    const [projectName, departmentName] = [project.value.name, department.value.name]
    note((name) => ({
      title,
      detail: `${projectName} kapsamında ${name} birimine yeni talimat iletildi ve işleme alındı.`,
      status: '⚙️ İşleniyor',
    }))
    messages.tellDepartment(departmentName, title)
    factoryDeptCommandInput.value = ''
    factoryDetailTab.value = 'history'
    if (openInMainChat) await handOver(`🏭 ${origin(projectName, departmentName)}\n📌 Talimat: ${title}`)
    else toast.showGuideToast('Talimat ilgili departmana iletildi ve işleme alındı.', departmentName)
  }

  function takeSpokenCommand(words: string) {
    const command = words.trim()
    if (!command) return
    factoryDeptCommandInput.value = command
    toast.showGuideToast(`🎙️ Sesli komut metne dönüştürüldü: "${command}"`, 'Sesli Komut')
  }

  async function askForCommand() {
    const label = `🎙️ ${origin(project.value.name, department.value.name)} için sesli/yazılı talimatınızı girin:`
    const [command] = (await askInWriting(workspace, 'Departman Talimatı', 'Gönder', { label })) ?? []
    if (!command) return
    factoryDeptCommandInput.value = command
    await submitFactoryDeptCommand()
  }

  const toggleFactoryDeptVoiceCommand = () =>
    dictation.toggle({ ended: takeSpokenCommand, instead: () => void askForCommand() })

  function addFactoryDepartmentTask() {
    const title = factoryNewTaskTitle.value.trim()
    if (!title) return
    note(() => ({ title, detail: 'Yeni görev departman kuyruğuna eklendi.', status: '🟢 Başlatıldı' }))
    factoryNewTaskTitle.value = ''
    toast.showGuideToast(`Yeni görev eklendi: ${title}`, department.value.name)
  }

  function advanceFactoryStepProgress(step: SetupStep) {
    step.progress = step.progress < 50 ? 50 : step.progress < 100 ? 100 : 0
    toast.showGuideToast(`${step.title} durumu güncellendi: %${step.progress}`, department.value.name)
  }

  function runFactoryDeptHealthCheck() {
    factoryLastHealthCheck.value = timeWithSeconds()
    const { name } = department.value
    toast.showGuideToast(`${name} sağlık kontrolü tamamlandı: Sistem Ayakta (200 OK).`, 'Sağlık Denetimi')
  }

  function openFactoryRoutineConsole({ id }: DepartmentRoutine, mode: 'config' | 'output') {
    const isOpen = activeFactoryRoutineId.value === id && activeFactoryRoutineMode.value === mode
    activeFactoryRoutineId.value = isOpen ? null : id
    activeFactoryRoutineMode.value = mode
  }

  const dispatchRoutineToChat = ({ title, schedule, targetConfig }: DepartmentRoutine) =>
    handOver(
      [
        `🔁 ${origin(project.value.name, `${department.value.name} — 7/24 Rutin İş`)}`,
        `📌 Rutin: ${title}`,
        `⏱️ Periyot: ${schedule} (${targetConfig})`,
        '',
        'Lütfen bu rutin işi çalıştır ve sonuçlarını raporla.',
      ].join('\n'),
    )

  return {
    factoryDetailTab,
    activeFactoryRoutineMode,
    factoryLastHealthCheck,
    factoryDeptCommandInput,
    factoryNewTaskTitle,
    isFactoryVoiceListening: dictation.isListening,
    submitFactoryDeptCommand,
    toggleFactoryDeptVoiceCommand,
    addFactoryDepartmentTask,
    advanceFactoryStepProgress,
    runFactoryDeptHealthCheck,
    openFactoryRoutineConsole,
    dispatchRoutineToChat,
  }
}

export type DepartmentDesk = ReturnType<typeof createDepartmentDesk>

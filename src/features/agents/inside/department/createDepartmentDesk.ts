import { ref, watch, type Ref } from 'vue'
import { createDictation } from '@/platform/dictation'
import { nextStamp } from '@/platform/ids'
import { leftInChat, notedHere } from '@/text/notedHere'
import { createDrafts } from '@/ui/fields/drafts'
import type { Workspace } from '@/workspace'
import { askInWriting } from '../asking/askInWriting'
import type { Catalog } from '../catalog/createCatalog'
import type { DepartmentHistoryEntry, DepartmentRoutine, SetupStep } from '../catalog/records'
import { origin } from '../conversations/prompts'
import type { Selection } from '../catalog/createSelection'
import type { Messages } from '../messages/createMessages'

/** The day-to-day work in the department on show: instructions, new tasks, set-up steps and routines. */
export function createDepartmentDesk(
  workspace: Pick<Workspace, 'agents' | 'composer' | 'factory' | 'insideOf' | 'questions' | 'toast' | 'users'>,
  catalog: Catalog,
  selection: Selection,
  messages: Messages,
) {
  const { agents: door, composer, factory, toast } = workspace
  const { activeFactoryProjectMeta: project, departmentsOf, projectId } = catalog
  const { activeFactoryDepartment: department, activeFactoryRoutineId } = selection
  const factoryDetailTab = ref<'dms' | 'routines' | 'history'>('dms')
  const activeFactoryRoutineMode = ref<'config' | 'output'>('config')
  const drafts = createDrafts()
  const here = () => `${projectId.value} ${selection.selectedAgentId.value}`
  const commandFor = (place: () => string) => drafts.field(() => `command ${place()}`)
  const factoryDeptCommandInput = commandFor(here)
  const factoryNewTaskTitle = drafts.field(() => `task ${here()}`)
  const dictation = createDictation()
  watch([door.showFactoryDmsModal, here, workspace.users.isAppSessionLocked], dictation.stop)

  function note(entry: (departmentName: string) => Omit<DepartmentHistoryEntry, 'id' | 'time'>) {
    const stored = departmentsOf(projectId.value).find(({ id }) => id === selection.selectedAgentId.value)
    stored?.history.unshift({ id: `h-${nextStamp()}`, time: 'Az önce', ...entry(stored.name) })
  }

  async function handOver(prompt: string) {
    factory.closeFactoryModalSafe()
    await composer.preparePrompt(prompt)
  }

  async function submitFactoryDeptCommand(openInMainChat = false) {
    const place = here()
    const field = commandFor(() => place)
    await dictation.stop()
    const command = field.value.trim()
    if (!command || place !== here()) return
    field.value = ''
    await give(command, openInMainChat)
  }

  async function give(title: string, openInMainChat = false) {
    note((name) => ({
      title,
      detail: `${project.value.name} kapsamında ${name} birimine yeni talimat`,
      status: '⚙️ İşleniyor',
      whereabouts: openInMainChat ? leftInChat : notedHere('gönderim'),
    }))
    messages.tellDepartment(department.value.name, title)
    factoryDetailTab.value = 'history'
    if (openInMainChat) await handOver(commandPrompt(title))
    else toast.showGuideToast(`Talimat: ${title}`, notedHere('gönderim'), '📝')
  }

  const commandPrompt = (command: string) =>
    `🏭 ${origin(project.value.name, department.value.name)}\n📌 Talimat: ${command}`

  /** What was only noted goes on to somebody who can do it. */
  function openNotedInChat(entry: DepartmentHistoryEntry) {
    entry.whereabouts = leftInChat
    return handOver(commandPrompt(entry.title))
  }

  /** The words belong to the department at which somebody began to speak, and stand behind what was typed there. */
  function hearCommand() {
    const place = here()
    const field = commandFor(() => place)
    return (words: string) => writeSpokenCommand(field, words.trim())
  }

  function writeSpokenCommand(field: Ref<string>, command: string) {
    if (!command) return
    field.value = [field.value.trim(), command].filter(Boolean).join(' ')
    toast.showGuideToast(`🎙️ Sesli komut metne dönüştürüldü: "${command}"`, 'Sesli Komut')
  }

  async function askForCommand() {
    const label = `🎙️ ${origin(project.value.name, department.value.name)} için sesli/yazılı talimatınızı girin:`
    const [command] = (await askInWriting(workspace, 'Departman Talimatı', 'Gönder', { label })) ?? []
    if (command) await give(command)
  }

  const toggleFactoryDeptVoiceCommand = () =>
    dictation.toggle({ ended: hearCommand(), instead: () => void askForCommand() })

  function addFactoryDepartmentTask() {
    const title = factoryNewTaskTitle.value.trim()
    if (!title) return
    const whereabouts = notedHere('gönderim')
    note(() => ({ title, detail: 'Yeni görev departman kuyruğuna eklendi.', status: '🟢 Başlatıldı', whereabouts }))
    factoryNewTaskTitle.value = ''
    toast.showGuideToast(`Yeni görev eklendi: ${title}`, whereabouts, '📝')
  }

  function advanceFactoryStepProgress(step: SetupStep) {
    step.progress = step.progress < 50 ? 50 : step.progress < 100 ? 100 : 0
    step.isSample = false
    toast.showGuideToast(`${step.title} durumu güncellendi: %${step.progress}`, department.value.name)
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
    factoryDeptCommandInput,
    factoryNewTaskTitle,
    isFactoryVoiceListening: dictation.isListening,
    submitFactoryDeptCommand,
    openNotedInChat,
    toggleFactoryDeptVoiceCommand,
    addFactoryDepartmentTask,
    advanceFactoryStepProgress,
    openFactoryRoutineConsole,
    dispatchRoutineToChat,
  }
}

export type DepartmentDesk = ReturnType<typeof createDepartmentDesk>

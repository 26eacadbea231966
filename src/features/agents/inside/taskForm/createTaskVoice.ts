import { watch } from 'vue'
import { createDictation } from '@/platform/dictation'
import type { Workspace } from '@/workspace'
import { askInWriting } from '../asking/askInWriting'
import type { Selection } from '../catalog/createSelection'

/** Adds spoken words to the form on screen, or to the prompt of the chosen task where there is none. */
export function createTaskVoice(
  workspace: Pick<Workspace, 'agents' | 'insideOf' | 'questions' | 'toast' | 'users'>,
  { selectedFactoryTask, taskPrompt, wordingOf }: Selection,
) {
  const { activeTaskConfigCard, showFactoryDmsModal } = workspace.agents
  const dictation = createDictation()
  const isLocked = workspace.users.isAppSessionLocked
  watch([activeTaskConfigCard, showFactoryDmsModal, selectedFactoryTask, isLocked], dictation.stop)

  function toggleTaskVoiceEdit() {
    const form = showFactoryDmsModal.value ? null : activeTaskConfigCard.value
    const prompt = taskPrompt.value
    const wording = wordingOf(() => prompt)

    function add(text: string, label: string) {
      if (!form) wording.value += `\n${label}: ${text}`
      else form.userCustomData += form.userCustomData ? `\n${text}` : text
    }

    function hear(words: string) {
      const text = words.trim()
      if (!text) return
      add(text, 'Ek Sesli Talimat')
      const tell = (what: string) => workspace.toast.showGuideToast(`🎙️ ${what}: "${text}"`, 'Görev Veri Girişi')
      // The prompt may have gone into the chat by now.
      if (!form && !showFactoryDmsModal.value) tell('Sohbete yetişmedi, görevin isteminde bekliyor')
      // Whoever has put the form away finds the words there when he comes back to it.
      else if (!form || form === activeTaskConfigCard.value) tell('Sesli veri görev kartına eklendi')
    }

    async function ask() {
      const label = 'Göreve eklemek istediğiniz özel veriyi veya talimatı girin:'
      const about = form ? `${form.projectId} ${form.threadTitle}` : prompt
      const [text] = (await askInWriting(workspace, 'Görev Veri Girişi', 'Ekle', { label, about, isLong: true })) ?? []
      if (text) add(text, 'Ek Not')
    }

    dictation.toggle({ ended: hear, instead: () => void ask() })
  }

  return {
    offered: { isTaskVoiceEditing: dictation.isListening, toggleTaskVoiceEdit },
    endTaskVoice: dictation.stop,
  }
}

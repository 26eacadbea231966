import type { DuviVozGroup, DuviVozItem, DuviVozReel } from '@/wire/lab'
import type { Workspace } from '@/workspace'
import type { Catalog } from '../catalog/createCatalog'
import { promptForFirstPhase, promptForGroup, promptForItem, promptForReel } from './prompts'

/** Hands finds over to the chat: the lab closes, and the owner looks at the prompt before he sends it. */
export function createChatPrompts({ composer, lab }: Pick<Workspace, 'composer' | 'lab'>, { duviVozData }: Catalog) {
  function handToChat(text: string) {
    lab.showDuviVozModal.value = false
    void composer.preparePrompt(text)
  }

  return {
    handToChat,
    sendRepoToTovinChat: (item: DuviVozItem) => handToChat(promptForItem(item)),
    sendGroupToTovinChat: (group: DuviVozGroup) => handToChat(promptForGroup(group, duviVozData.value.repos)),
    sendReelToTovinChat: (reel: DuviVozReel) => handToChat(promptForReel(reel)),
    sendAllPhase1ReposToChat: () => handToChat(promptForFirstPhase(duviVozData.value.repos)),
  }
}

export type ChatPrompts = ReturnType<typeof createChatPrompts>

import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import type { Workspace } from '@/workspace'
import { createHandOver } from './createHandOver'

const chat = (id: string, title: string, is_closed = false) => ({ id, title, is_closed })

it.each([
  ['the newest open one of its name', 'Radar - X', 'load new'],
  [
    'a new one where all of that name are closed',
    'Radar - GitHub',
    'show Radar - GitHub,begin,name Radar - GitHub,keep',
  ],
  ['the one that is open, by its name', 'Radar - TikTok', ''],
  ['the one that is open, without a name', undefined, ''],
])('hands its prompt over in a chat: %s', (_, groupTitle, opened) => {
  const deeds: string[] = []
  const chats = [
    chat('open', 'Radar - TikTok'),
    chat('closed', 'Radar - X', true),
    chat('new', 'Radar - X'),
    chat('old', 'Radar - X'),
  ]
  const preparePrompt = vi.fn()
  const radar = { showRadarModal: ref(true) }
  const { handleRadarSendToChat } = createHandOver({
    radar,
    composer: { preparePrompt },
    conversations: {
      activeConversationId: ref('open'),
      conversations: ref([...chats, chat('gone', 'Radar - GitHub', true)]),
      loadConversation: (id: string) => deeds.push(`load ${id}`),
      showConversation: (_id: string, title: string) => deeds.push(`show ${title}`),
      beginConversation: (isDraft: boolean) => isDraft && deeds.push('begin'),
      openRenameModal: ({ title }: { title: string }) => deeds.push(`name ${title}`),
      submitRename: () => deeds.push('keep'),
    },
  } as unknown as Workspace)
  handleRadarSendToChat({ prompt: 'Bunu incele', isOwn: true, groupTitle })
  expect([radar.showRadarModal.value, deeds.join()]).toEqual([false, opened])
  expect(preparePrompt).toHaveBeenCalledExactlyOnceWith('Bunu incele', true)
})

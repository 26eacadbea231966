import { statusTexts } from '@/text/turns/turnStatus'
import { nextTick } from 'vue'
import { getToolFriendlyName } from '@/text/turns/toolNames'
import { formatToolArgs } from '@/text/turns/toolTexts'
import type { ChatMessage } from '@/wire/conversations'
import type { ToolCall } from '@/wire/tasks'
import type { Workspace } from '@/workspace'

const firstOf = (texts: (string | null | undefined)[]) => texts.map((text) => text?.trim()).find(Boolean) ?? ''
const argumentsOf = ({ parameters, args }: ToolCall) => formatToolArgs(parameters ?? args)

/** What an answer's card says of the tools at work. */
export function createLiveAction(workspace: Pick<Workspace, 'turns'>) {
  const activeTool = () => workspace.turns.chatActiveTool.value
  const status = () => workspace.turns.chatStatusText.value.trim()

  function getLiveActionHeader({ thought, text }: ChatMessage): string {
    const tool = activeTool()
    if (tool) return getToolFriendlyName(tool.name)
    return thought && !text ? 'Düşünce Süreci' : 'İşlem Yürütülüyor'
  }

  function getLiveActionDetail(_message: ChatMessage): string {
    const tool = activeTool()
    if (!tool) return status() || 'Tovin istemi modelliyor ve yanıt üretiyor...'
    return firstOf([argumentsOf(tool), tool.action, tool.summary]) || 'Arka plan işlemi yürütülüyor...'
  }

  /** Empty when it would only repeat what stands beside it. */
  function getLiveActionBadge(message: ChatMessage): string {
    const tool = activeTool()
    if (!tool) {
      const isNews = status() !== statusTexts.atWork && !status().toLowerCase().includes('düşünce süreci')
      return isNews ? status() : ''
    }
    const badge = firstOf([tool.summary, tool.action])
    const [own, header, detail] = [badge, getLiveActionHeader(message), getLiveActionDetail(message)].map((text) =>
      text.toLowerCase(),
    ) as [string, string, string]
    const isRepeated = own === header || own === detail || detail.endsWith(`/${own}`) || detail.endsWith(`\\${own}`)
    return isRepeated ? '' : badge
  }

  function toggleMessageThought(message: ChatMessage) {
    message.showThought = !message.showThought
    if (message.showThought) scrollThoughtContainers()
  }

  return {
    getLiveActionHeader,
    getLiveActionDetail,
    getLiveActionBadge,
    toggleMessageThought,
    scrollThoughtContainers,
  }
}

const NEAR_END_PX = 24
/** How tall each panel's content was when its end was last shown. */
const shownHeights = new WeakMap<Element, number>()

/** Who has scrolled up in a panel reads there, and is left alone. */
function scrollThoughtContainers() {
  void nextTick(() => {
    for (const panel of document.querySelectorAll('.thought-scroll-container')) {
      const shown = shownHeights.get(panel)
      const isAtEnd = shown === undefined || panel.scrollTop + panel.clientHeight >= shown - NEAR_END_PX
      if (!isAtEnd) continue
      panel.scrollTop = panel.scrollHeight
      shownHeights.set(panel, panel.scrollHeight)
    }
  })
}

import { later } from '@/platform/later'
import { untitled } from '@/wire/cards'
import type { ProposedTitles } from '../contract'

/** The rules that make a title out of a prompt are many. While they are on their way, a conversation has none yet. */
export function createProposedTitles(): ProposedTitles {
  let summarize: ProposedTitles['proposeTitle'] = () => untitled
  const fetchRules = later(async () => {
    const { summarizePromptToTitle } = await import('@/text/titles/titles')
    summarize = summarizePromptToTitle
  })

  function proposeTitle(...prompt: Parameters<ProposedTitles['proposeTitle']>) {
    void fetchRules()
    return summarize(...prompt)
  }

  async function titleWhenKnown(...prompt: Parameters<ProposedTitles['proposeTitle']>) {
    await fetchRules()
    return summarize(...prompt)
  }

  return { proposeTitle, titleWhenKnown }
}

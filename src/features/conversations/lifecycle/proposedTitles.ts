import { later } from '@/platform/later'
import { untitled } from '@/wire/cards'
import type { Conversations } from '../contract'

/** The rules that make a title out of a prompt are many. While they are on their way, a conversation has none yet. */
export function createProposedTitles(): Pick<Conversations, 'proposeTitle' | 'titleWhenKnown'> {
  let summarize: Conversations['proposeTitle'] = () => untitled
  const fetchRules = later(async () => {
    const { summarizePromptToTitle } = await import('@/text/titles/titles')
    summarize = summarizePromptToTitle
  })

  function proposeTitle(...prompt: Parameters<Conversations['proposeTitle']>) {
    void fetchRules()
    return summarize(...prompt)
  }

  async function titleWhenKnown(...prompt: Parameters<Conversations['proposeTitle']>) {
    await fetchRules()
    return summarize(...prompt)
  }

  return { proposeTitle, titleWhenKnown }
}

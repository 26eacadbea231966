import { watch } from 'vue'
import { stampedId } from '@/platform/ids'
import type { Draft, Question } from '@/features/composer/contract'
import type { ViewerWorkspace } from '../contract'

type Asked = NonNullable<Question['asked']>

const firstLine = /^\[Doküman: .*/
export const namesDocument = (text: string) => firstLine.test(text)

/** What stands in the box is kept as every other prompt is, until the server has it. */
export function createQuestion(workspace: Pick<ViewerWorkspace, 'composer' | 'documents'>) {
  const { drafts } = workspace.composer
  const { askedAbout, mdViewerPrompt, mdViewerAttachedFiles } = workspace.documents
  let inBox: Draft | null = null
  /** Its words stand in the box until they have arrived; by then they may be the next ones. */
  let pressed: Draft | null = null

  const content = () => ({ text: mdViewerPrompt.value, attachments: [...mdViewerAttachedFiles.value], reply: null })

  function follow() {
    const now = content()
    if (now.text === pressed?.text) return
    if (now.text.trim() || now.attachments.length)
      inBox = drafts.save({ ...(inBox ?? { ...drafts.begin(), question: {} }), ...now })
    else if (inBox) {
      void drafts.letGo(inBox.id)
      inBox = null
    }
  }

  /** It is safe before anything is waited for. */
  function press(words: Omit<Asked, 'id' | 'files'>): Draft {
    const now = content()
    const question = { ...words, files: now.attachments.map(({ id }) => id) }
    const before = inBox?.question?.asked
    const isSame = before && signOf(before) === signOf(question)
    // A server that heeds no id of an addition knows it by its words, but only among additions.
    const how = isSame && before.how === 'append' ? before.how : question.how
    const asked = { ...question, how, id: isSame ? before.id : stampedId() }
    pressed = drafts.save({ ...(inBox ?? drafts.begin()), ...now, question: { asked, isUnderWay: true } })
    inBox = null
    return pressed
  }

  function forget(question: Draft) {
    drafts.forget(question.id)
    if (question !== pressed) return
    pressed = null
    const isSent = ({ id }: { id: string }) => question.attachments.some((file) => file.id === id)
    mdViewerAttachedFiles.value = mdViewerAttachedFiles.value.filter((file) => !isSent(file))
    // What was written on behind it is the next one, unless it only begins with the same letters.
    const [sent, written] = [question.text.trimEnd(), mdViewerPrompt.value]
    const next = written.slice(sent.length)
    if (written.startsWith(sent) && !/^\S/.test(next)) mdViewerPrompt.value = next.trimStart()
  }

  /** It comes to stand before what was written since. */
  function returnToBox(question: Draft) {
    if (question === pressed) pressed = null
    const asked = question.question?.asked
    const written = mdViewerPrompt.value
    if (!written.includes(question.text.trim()))
      mdViewerPrompt.value = [question.text, written].filter((text) => text.trim()).join('\n\n')
    const files = mdViewerAttachedFiles.value
    files.unshift(...question.attachments.filter(({ id }) => !files.some((file) => file.id === id)))
    inBox = drafts.save({ ...(inBox ?? drafts.begin()), ...content(), question: { asked } })
    drafts.forget(question.id)
    nameDocument()
  }

  /** What could not leave is still about its own document, whichever is open by now. */
  function nameDocument() {
    const asked = inBox?.question?.asked
    const written = mdViewerPrompt.value
    if (!asked || asked.about === askedAbout.value || namesDocument(written)) return
    mdViewerPrompt.value = `${firstLine.exec(asked.text)}\n\n${written}`
  }

  watch([mdViewerPrompt, mdViewerAttachedFiles], follow, { deep: true })
  watch(askedAbout, nameDocument, { flush: 'sync' })

  return { press, forget, returnToBox, keep: drafts.save }
}

const signOf = ({ conversationId, text, files }: Omit<Asked, 'id'>) => JSON.stringify([conversationId, text, files])

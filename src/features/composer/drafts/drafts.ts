import { stampedId } from '@/platform/ids'
import { localStore } from '@/platform/storage'
import { type Attachment, isLocalFile } from '@/wire/attachments'
import type { ReplyTo } from '@/wire/prompts'
import { storedFiles, storedReply, storedText } from '@/wire/storedPrompts'
import type { Prompt, PromptGoal } from '../contract'

/*
 * A prompt is one record from its first letter to its answer. It gets its id with that letter, and the server gets it as
 * the item's id: the same prompt pressed twice is one. Until it is handed over it stands here, whatever becomes of its
 * page; then the outbox or the queue has it. Tabs know each other's records by these ids, so what one of them sends
 * leaves the others, and nothing else does. Two tabs that go on with the same record make two of it.
 */

/** What somebody has written and what belongs to it. */
export interface DraftContent {
  text: string
  attachments: Attachment[]
  reply: ReplyTo | null
}

export interface Draft extends DraftContent {
  id: string
  /** Rises with every change. */
  version: number
  /** Names of files that were not on the server yet, and end with their page. */
  lostFiles: string[]
  /** Its sender has pressed, and its conversation is being looked for. */
  goal?: PromptGoal & { rest: Partial<Prompt> }
  /** It holds the new words of a prompt that was sent already, or waits; its old ones stand here. */
  edits?: { conversationId: string; promptId: string; words: string }
}

type StoredDraft = Pick<Draft, 'id'> & Partial<Draft> & { isHandedOver?: boolean }

const key = 'tovin_drafts'
/** As many are sent while a tab in the background sleeps. */
const REMEMBERED = 50
const lockOf = (id: string) => `tovin_draft_${id}`

function read(): StoredDraft[] {
  const list = localStore.readJson<StoredDraft[]>(key)
  return Array.isArray(list) ? list.filter((draft) => typeof draft?.id === 'string') : []
}

function write(list: StoredDraft[]) {
  const handedOver = list.filter(({ isHandedOver }) => isHandedOver)
  const outdated = new Set(handedOver.slice(0, -REMEMBERED))
  localStore.writeJson(
    key,
    list.filter((draft) => !outdated.has(draft)),
  )
}

const isThere = ({ isHandedOver }: StoredDraft) => !isHandedOver

const whole = (draft: StoredDraft): Draft => ({
  ...draft,
  version: Number(draft.version) || 0,
  text: storedText(draft.text),
  attachments: storedFiles(draft.attachments),
  reply: storedReply(draft.reply),
  lostFiles: Array.isArray(draft.lostFiles) ? draft.lostFiles.map(storedText).filter(Boolean) : [],
})

const isUploaded = (file: Attachment) => Boolean(file.url) && !isLocalFile(file)

const begin = (): Draft => ({
  id: stampedId(),
  version: 0,
  text: '',
  attachments: [],
  reply: null,
  lostFiles: [],
})

export type Drafts = ReturnType<typeof createDrafts>

/** The drafts that this device keeps, as one page sees them. */
export function createDrafts() {
  /** Those that this page looks after: the others see it by their locks. */
  const own = new Set<string>()

  function lookAfter(id: string) {
    if (own.has(id)) return
    own.add(id)
    void navigator.locks?.request(lockOf(id), { mode: 'shared' }, () => new Promise(() => {}))
  }

  /** Answers whether its page has ended. Then it is this page's, and no other one's. */
  const claim = (id: string) =>
    new Promise<boolean>((resolve) => {
      if (!navigator.locks) return resolve(true)
      void navigator.locks.request(lockOf(id), { ifAvailable: true }, (lock) => {
        resolve(lock !== null)
        return lock && new Promise(() => {})
      })
    })

  /** Stores what it says now. Answers it as it is known from then on. */
  function save(draft: Draft): Draft {
    const list = read()
    const stored = list.find(({ id }) => id === draft.id)
    const isAnothers = stored && (stored.isHandedOver || (stored.version ?? 0) > draft.version)
    const saved = { ...draft, id: isAnothers ? begin().id : draft.id, version: draft.version + 1 }
    const lostFiles = draft.attachments.filter((file) => !isUploaded(file)).map(({ name }) => name)
    const attachments = draft.attachments
      .filter(isUploaded)
      .map((file) => ({ ...file, file: undefined, uploadPromise: undefined }))
    write([...list.filter(({ id }) => id !== saved.id), { ...saved, attachments, lostFiles }])
    lookAfter(saved.id)
    return saved
  }

  function find(id: string | null | undefined): Draft | null {
    const found = read().find((draft) => draft.id === id)
    return found && isThere(found) ? whole(found) : null
  }

  /** Those whose pages have ended, oldest first. They are the caller's now. */
  async function claimLeftBehind(): Promise<Draft[]> {
    const left = read().filter((draft) => isThere(draft) && !own.has(draft.id))
    const isFree = await Promise.all(left.map(({ id }) => claim(id)))
    const taken = left.filter(({ id }, index) => isFree[index] && find(id))
    for (const { id } of taken) own.add(id)
    return taken.map(whole)
  }

  const wasSent = (id: string) => read().some((draft) => draft.id === id && draft.isHandedOver)

  return {
    begin,
    wasSent,
    lookAfter,
    save,
    find,
    claimLeftBehind,
    /** The one of these words, which another tab may show as well. */
    findByText(text: string): Draft | null {
      const found = read().findLast((draft) => isThere(draft) && draft.text?.trim() === text)
      return found ? whole(found) : null
    },
    /** It is on its way, or has arrived: no tab shall send it again. */
    markSent: (id: string) => write([...read().filter((draft) => draft.id !== id), { id, isHandedOver: true }]),
    /** Its writer has emptied the field. Another tab may have gone on with it. */
    drop({ id, version }: Draft) {
      write(read().filter((draft) => draft.id !== id || draft.isHandedOver || (draft.version ?? 0) > version))
    },
    /** Its words stand elsewhere, or its writer has taken them back. */
    forget: (id: string) => write(read().filter((draft) => draft.id !== id)),
    /** Hears when other tabs hand something over. */
    whenSent(hear: (isSent: (id: string) => boolean) => void) {
      addEventListener('storage', (event) => {
        if (event.key === key) hear(wasSent)
      })
    },
  }
}

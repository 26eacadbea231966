import { stampedId } from '@/platform/ids'
import { locks } from '@/platform/locks'
import { localStore } from '@/platform/storage'
import { type Attachment, isLocalFile } from '@/wire/attachments'
import { storedFiles, storedReply, storedText } from '@/wire/storedPrompts'
import type { Workspace } from '@/workspace'
import type { Draft, DraftContent } from '../contract'

/*
 * A prompt is one record from its first letter to its answer. It gets its id with that letter, and the server gets it as
 * the item's id: a prompt that is sent twice runs once. The record stays here until the outbox or the queue has the
 * prompt, whatever becomes of its page.
 *
 * Several tabs may show the same record, but a page changes only the words that it has stored itself: new ones for a
 * record that it has found, in another tab or from before it was loaded, begin another record (`save`). What one tab
 * sends leaves the fields of the others that show it; nothing else that a tab does empties them. The list is that of all
 * who work at the device, and each finds only what he has written himself (`writer`).
 */

export type StoredDraft = Pick<Draft, 'id'> & Partial<Draft> & { isHandedOver?: boolean }

const key = 'tovin_drafts'
/** As many are sent while a tab in the background sleeps. */
const REMEMBERED = 50
const lockOf = (id: string) => `tovin_draft_${id}`

const listIn = (stored: unknown): StoredDraft[] =>
  Array.isArray(stored) ? stored.filter((draft) => typeof draft?.id === 'string') : []

export const read = () => listIn(localStore.readJson(key))

export function write(list: StoredDraft[]) {
  const handedOver = list.filter(({ isHandedOver }) => isHandedOver)
  const outdated = new Set(handedOver.slice(0, -REMEMBERED))
  localStore.writeJson(
    key,
    list.filter((draft) => !outdated.has(draft)),
  )
}

export const isThere = ({ isHandedOver }: StoredDraft) => !isHandedOver

export const whole = (draft: StoredDraft): Draft => ({
  ...draft,
  version: Number(draft.version) || 0,
  text: storedText(draft.text),
  attachments: storedFiles(draft.attachments),
  reply: storedReply(draft.reply),
  lostFiles: Array.isArray(draft.lostFiles) ? draft.lostFiles.map(storedText).filter(Boolean) : [],
})

/** By this one sees whether somebody has changed it. */
const contentOf = ({ text, attachments }: Partial<DraftContent>) =>
  JSON.stringify([storedText(text).trim(), storedFiles(attachments).map(({ id }) => id)])

/** It grew out of that one and still has all its words. */
export const isIn = (newer: StoredDraft, { id, text, isHandedOver }: StoredDraft) =>
  !isHandedOver && newer.from?.includes(id) && storedText(newer.text).includes(storedText(text).trim())

const isUploaded = (file: Attachment) => Boolean(file.url) && !isLocalFile(file)

const begin = (mark = ''): Draft => ({
  id: stampedId() + mark,
  version: 0,
  text: '',
  attachments: [],
  reply: null,
  lostFiles: [],
})

/** By which other devices know a prompt that was spoken there, also when it has been changed. */
const markOf = ({ id }: Draft) => /_[^_]{5}$/.exec(id)?.[0]

export type Drafts = ReturnType<typeof createDrafts>

/** The drafts that this device keeps, as one page sees them. */
export function createDrafts(workspace: Pick<Workspace, 'users'>) {
  const account = () => workspace.users.currentUserAccount.value.id
  const isOwn = ({ writer }: Pick<StoredDraft, 'writer'>) => !writer || writer === account()

  /** Those that this page looks after, and how it ends that. The others see it by their locks. */
  const shown = new Map<string, () => Promise<unknown>>()
  /** What it has just let go of: the lock is still its own for a moment. */
  const leaving = new Map<string, Promise<unknown>>()

  function lookAfter(id: string) {
    if (shown.has(id)) return
    let end!: () => void
    const isShown = new Promise<void>((resolve) => (end = resolve))
    const ended = locks().then((all) => all.request(lockOf(id), { mode: 'shared' }, () => isShown))
    shown.set(id, () => (end(), ended))
  }

  /** Another page may show it, or the next one find it. */
  async function leave(id: string) {
    const left = shown.get(id)?.()
    shown.delete(id)
    if (!left) return
    leaving.set(id, left)
    await left
    leaving.delete(id)
  }

  /** Answers whether nobody shows it, here or elsewhere. Then it is this page's, and no other one's. */
  async function claim(id: string) {
    await leaving.get(id)
    if (shown.has(id)) return false
    const all = await locks()
    return new Promise<boolean>((resolve) => {
      const take = (lock: object | null) => (resolve(lock !== null), lock && new Promise(() => {}))
      void all.request(lockOf(id), { ifAvailable: true }, take)
    })
  }

  /** Its words are gone from the field. It ends with the last page that shows it. */
  async function letGo(id: string) {
    await leave(id)
    if (await claim(id)) write(read().filter((draft) => draft.id !== id || draft.isHandedOver))
  }

  /** A tab that writes the list at the same moment may bring these back: then they are marked, or taken out, once more. */
  const sentHere = new Set<string>()
  const forgottenHere = new Set<string>()

  /** Stores what it says now. Answers it as it is known from then on. */
  function save(draft: Draft): Draft {
    const list = read()
    const stored = list.find(({ id }) => id === draft.id)
    const isOlder = stored && (stored.isHandedOver || (stored.version ?? 0) > draft.version)
    const isAnother = isOlder || (stored && draft.isFound && contentOf(stored) !== contentOf(draft))
    const own = isAnother && {
      id: begin(markOf(draft)).id,
      from: [...(draft.from ?? []), draft.id],
      isFound: undefined,
    }
    const saved = { writer: account(), ...draft, ...own, version: draft.version + 1 }
    const lostFiles = draft.attachments.filter((file) => !isUploaded(file)).map(({ name }) => name)
    const attachments = draft.attachments
      .filter(isUploaded)
      .map((file) => ({ ...file, file: undefined, uploadPromise: undefined }))
    write([...list.filter(({ id }) => id !== saved.id), { ...saved, attachments, lostFiles }])
    lookAfter(saved.id)
    forgottenHere.delete(saved.id)
    if (isAnother) void (isOlder ? leave : letGo)(draft.id)
    return saved
  }

  const known = (draft: StoredDraft | undefined): Draft | null =>
    draft && isThere(draft) && isOwn(draft) ? { ...whole(draft), isFound: true } : null

  const find = (id: string | null | undefined) => known(read().find((draft) => draft.id === id))

  /** It is on its way, or has arrived: no tab shall send it again, nor what it grew out of. */
  function markSent(id: string) {
    sentHere.add(id)
    const list = read()
    const sent = list.find((draft) => draft.id === id)
    const gone = [...list.filter((draft) => sent && isIn(sent, draft)).map((draft) => draft.id), id]
    const marks = gone.map((one) => ({ id: one, writer: sent?.writer ?? account(), isHandedOver: true }))
    write([...list.filter((draft) => !gone.includes(draft.id)), ...marks])
  }

  /** Its words stand elsewhere, or its writer has taken them back. */
  function forget(id: string) {
    forgottenHere.add(id)
    write(read().filter((draft) => draft.id !== id))
  }

  const wasSent = (id: string) => read().some((draft) => draft.id === id && draft.isHandedOver)

  return {
    begin,
    wasSent,
    lookAfter,
    leave,
    letGo,
    save,
    find,
    isOwn,
    claim,
    /** The one that says the same, which another tab may show as well. */
    findAlike: (content: DraftContent) =>
      known(
        read().findLast(
          (draft) => isThere(draft) && isOwn(draft) && !draft.question && contentOf(draft) === contentOf(content),
        ),
      ),
    /** It is not safe elsewhere yet: the page may end while its files are on their way. */
    noteConversation: (id: string, conversationId: string) =>
      write(read().map((draft) => (draft.id === id && isThere(draft) ? { ...draft, conversationId } : draft))),
    markSent,
    forget,
    /** Hears of all that is shown here when another tab has written; with its words where that tab has handed it over. */
    whenWritten(hear: (id: string, sentWords?: string) => void) {
      addEventListener('storage', ({ key: changed, oldValue, newValue }) => {
        if (changed !== key || !newValue) return
        const before = listIn(JSON.parse(oldValue ?? 'null'))
        for (const { id, isHandedOver } of listIn(JSON.parse(newValue))) {
          const sent = isHandedOver && before.find((draft) => draft.id === id && isThere(draft))
          if (sent) hear(id, storedText(sent.text))
          if (!isHandedOver && sentHere.has(id)) markSent(id)
          else if (forgottenHere.delete(id)) void letGo(id)
        }
        // The news that one was sent may still be on its way, and says more.
        for (const id of shown.keys()) if (!wasSent(id)) hear(id)
      })
    },
  }
}

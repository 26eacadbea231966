import { reactive, ref, type Ref } from 'vue'
import { isUnanswered } from '@/platform/requests/failures'
import { orderFailureText } from '@/platform/requests/orderFailure'
import type { Reply } from '@/platform/server'
import { userHeaders } from '../access/records'
import type { LessonQuestion, StudyResource } from '../content/records'
import type { LearningApp } from '../learningApp'
import { serverOrigin } from '../platform/ownServer'
import { getActiveChapter, getActiveSubject } from '../places/whereabouts'

export interface QuestionDraft {
  q_tr: string
  q_gr: string
  correct_tr: string
  correct_gr: string
  wrong1_tr: string
  wrong1_gr: string
}

export interface UploadDraft {
  file: File
  subject_id: string
  title_tr: string
  notes: string
}

export interface ParentDesk {
  /** Which forms hold something that is not sent yet. */
  isWriting: { upload: boolean; question: boolean }
  isUploading: Ref<boolean>
  isAdding: Ref<boolean>
  isResetting: Ref<boolean>
  /** The page must not go now. */
  isBusy(): boolean
  /** Both answer whether the server has taken it, so that the form can be emptied. */
  handleResourceUpload(draft: UploadDraft): Promise<boolean>
  handleAddQuestion(draft: QuestionDraft): Promise<boolean>
  resetAllProgress(): Promise<void>
}

export function createParentDesk(app: LearningApp): ParentDesk {
  const { state } = app
  const isWriting = reactive({ upload: false, question: false })
  const isUploading = ref(false)
  const isAdding = ref(false)
  const isResetting = ref(false)

  const asParent = () => ({ headers: userHeaders(state.userToken) })

  /** What got no answer may have been done all the same: then the lists show it. */
  function tellFailure(reply: Reply, before: string) {
    if (isUnanswered(reply)) void app.store.syncFromServer()
    alert(orderFailureText(reply, { otherwise: `Sunucu isteği kabul etmedi (${reply.status}).`, before }))
  }

  /** One at a time: a second press must not send it twice. */
  async function once<Body>(isRunning: Ref<boolean>, request: () => Promise<Reply<Body>>) {
    if (isRunning.value) return null
    isRunning.value = true
    return request().finally(() => (isRunning.value = false))
  }

  async function handleResourceUpload({ file, subject_id, title_tr, notes }: UploadDraft) {
    const form = new FormData()
    form.append('file', file)
    form.append('subject_id', subject_id)
    form.append('title_tr', title_tr)
    form.append('notes', notes)
    const reply = await once(isUploading, () =>
      app.server.request<{ resources?: StudyResource[] }>('POST', '/api/yorun/upload-resource', {
        form,
        ...asParent(),
      }),
    )
    if (!reply) return false
    if (!reply.ok || !reply.body) {
      tellFailure(reply, 'Yükleme hatası: ')
      return false
    }
    app.store.outdateReplies()
    if (Array.isArray(reply.body.resources)) state.resources = reply.body.resources
    app.settle()
    alert('Evrak başarıyla Tovin Yorun kütüphanesine yüklendi!')
    return true
  }

  async function handleAddQuestion(draft: QuestionDraft) {
    const place = { subject_id: getActiveSubject(state).id, chapter_id: getActiveChapter(state)?.id }
    const reply = await once(isAdding, () =>
      app.server.post<{ question?: LessonQuestion }>('/api/yorun/add-question', { ...place, ...draft }, asParent()),
    )
    if (!reply) return false
    if (!reply.ok || !reply.body) {
      tellFailure(reply, 'Soru ekleme hatası: ')
      return false
    }
    app.store.outdateReplies()
    const { question } = reply.body
    if (question?.id) state.questions = [...state.questions.filter(({ id }) => id !== question.id), question]
    app.settle()
    alert('Yeni çift dilli soru başarıyla eklendi!')
    return true
  }

  async function askForReset() {
    // What it hears afterwards would count again.
    await app.reports.send()
    return app.server.post<{ reset_at?: number }>('/api/yorun/reset-progress', { reset_all: true }, asParent())
  }

  /** Where the server does not begin anew, nobody does: otherwise its copy would soon bring everything back. */
  async function resetAllProgress() {
    if (isResetting.value) return
    const question =
      "Lomi'nın tüm 2 aşamalı soru sayaçlarını ve oyunlaştırma ilerlemesini sıfırlamak istediğinize emin misiniz?"
    if (!confirm(question)) return
    const isAlone = serverOrigin() === ''
    const reply = isAlone ? null : await once(isResetting, askForReset)
    if (reply && !reply.ok) return tellFailure(reply, 'Sıfırlama hatası: ')
    const shown = app.game.shownQuestion()
    app.store.clear(reply?.body?.reset_at ?? app.reports.moment())
    state.pendingCelebration = null
    app.game.show(shown, 'next')
    app.rewards.forgetLevel()
    app.settle()
    await app.reports.clear()
  }

  return {
    isWriting,
    isUploading,
    isAdding,
    isResetting,
    isBusy: () =>
      Object.values(isWriting).some(Boolean) || [isUploading, isAdding, isResetting].some(({ value }) => value),
    handleResourceUpload,
    handleAddQuestion,
    resetAllProgress,
  }
}

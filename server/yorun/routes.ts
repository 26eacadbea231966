import { createHash, randomUUID } from 'node:crypto'
import { readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { Type } from 'typebox'
import { INITIAL_CURRICULUM } from '../../src/pages/yorun/content/curriculum.ts'
import { INITIAL_QUESTIONS } from '../../src/pages/yorun/content/questions/bank.ts'
import type { LessonQuestion } from '../../src/pages/yorun/content/records.ts'
import type { GamificationState } from '../../src/pages/yorun/progress/records.ts'
import { type Api, Id, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { hum } from '../voice/sound.ts'
import { documentsOfLearningApp } from './documents.ts'
import { answerPagesFromDisk } from './fromDisk.ts'
import { createLearner } from './learner.ts'
import { forDevices, forParents, forStrangers } from '../users/forWhom.ts'

const secondsPerWord = 0.35
const longestSpeech = 30

const Words = Type.String({ pattern: '\\S', maxLength: 2000 })
const Play = Type.Unsafe<GamificationState>(Type.Object({}))
const Time = Type.Optional(Type.Number({ minimum: 0 }))
const Answer = Type.Object({
  question_id: Id,
  is_correct: Type.Boolean(),
  selected_option: Type.String(),
  stage: Type.Optional(Type.Union([Type.Literal(1), Type.Literal(2)])),
  at: Time,
  gamification: Play,
})
const Decision = Type.Object({ question_id: Id, learned: Type.Boolean(), at: Time, gamification: Play })
const Speech = Type.Object({ text: Words, lang: Type.Union([Type.Literal('tr'), Type.Literal('el')]) })
const Sound = Type.Object({ name: Type.String({ pattern: '^(tr|el)-[0-9]{1,3}\\.wav$' }) })
const Question = Type.Object({
  subject_id: Id,
  chapter_id: Id,
  q_tr: Words,
  q_gr: Words,
  correct_tr: Words,
  correct_gr: Words,
  wrong1_tr: Words,
  wrong1_gr: Words,
})
const Reset = Type.Object({ reset_all: Type.Literal(true) })

const hashOf = (content: string | Buffer) => createHash('sha1').update(content).digest('base64url')

export function yorunRoutes(app: Api, company: Company) {
  answerPagesFromDisk(app)
  const documents = documentsOfLearningApp(app, company)
  const learner = createLearner(company)
  const added = company.records.shelf<LessonQuestion>('yorun_questions')

  const data = () => ({
    questions: [...INITIAL_QUESTIONS, ...added.list()],
    resources: documents.list(),
    progress: learner.progress(),
  })
  app.get('/api/yorun/curriculum', { config: forDevices }, data)

  app.post('/api/yorun/answer', { config: forDevices, schema: { body: Answer } }, (request) => {
    learner.hear(request.body)
    return { ok: true }
  })
  app.post('/api/yorun/confirm-mastery', { config: forDevices, schema: { body: Decision } }, (request) => {
    learner.hear(request.body)
    return { ok: true }
  })
  app.post('/api/yorun/reset-progress', { config: forParents, schema: { body: Reset } }, () => ({
    ok: true,
    reset_at: learner.reset(),
  }))

  app.post('/api/yorun/add-question', { config: forParents, schema: { body: Question } }, (request) => {
    const { subject_id, chapter_id, ...words } = request.body
    const subject = INITIAL_CURRICULUM.subjects.find(({ id }) => id === subject_id)
    if (!subject?.chapters.some(({ id }) => id === chapter_id)) throw new Refusal(400, 'Böyle bir bölüm yok.')
    const question: LessonQuestion = {
      id: `q-ebeveyn-${randomUUID().slice(0, 8)}`,
      subject_id,
      chapter_id,
      type: 'multiple_choice',
      source: 'Ebeveynin eklediği soru • Ερώτηση από τους γονείς',
      q_tr: words.q_tr,
      q_gr: words.q_gr,
      options: [
        { id: 'a', tr: words.correct_tr, gr: words.correct_gr },
        { id: 'b', tr: words.wrong1_tr, gr: words.wrong1_gr },
      ],
      correct: 'a',
      exp_tr: `Doğru cevap: ${words.correct_tr}`,
      exp_gr: `Η σωστή απάντηση: ${words.correct_gr}`,
    }
    added.put(question.id, question)
    return { question }
  })

  app.post('/api/yorun/upload-resource', { config: forParents }, async (request) => {
    return { resources: await documents.receive(request) }
  })

  // The tablet keeps these addresses for ever, so they hold all that is needed: how long to hum, and how.
  app.post('/api/yorun/tts', { config: forDevices, schema: { body: Speech } }, ({ body: { text, lang } }) => {
    const seconds = Math.min(longestSpeech, text.trim().split(/\s+/).length * secondsPerWord)
    return { audio_url: `/api/yorun/speech/${lang}-${Math.ceil(seconds * 10)}.wav` }
  })
  app.get('/api/yorun/speech/:name', { config: forStrangers, schema: { params: Sound } }, (request, reply) => {
    const seconds = Math.min(longestSpeech, Number(/\d+/.exec(request.params.name)![0]) / 10)
    return reply
      .headers({ 'content-type': 'audio/wav', 'cache-control': 'public, max-age=31536000' })
      .send(hum(seconds))
  })

  const builtPage = pageHash(join(company.settings.pages, 'yorun.html'))
  app.get('/api/yorun/version', { config: forStrangers }, (_request, reply) => {
    reply.header('cache-control', 'no-store')
    return {
      ok: true,
      apk_version_name: '1.0.8',
      apk_version_code: 0,
      apk_hash: '',
      apk_url: '/yorun.apk',
      ui_hash: builtPage(),
      data_hash: hashOf(JSON.stringify(data())),
    }
  })
}

/** Names the build of a page; reads it again only when it has changed. */
function pageHash(file: string) {
  let changedAt = -1
  let hash = ''
  return () => {
    const now = statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0
    if (now !== changedAt) hash = now ? hashOf(readFileSync(file)) : 'unbuilt'
    changedAt = now
    return hash
  }
}

import { haveSameWords } from './envelope'

/** With these words an answer that broke off goes on. */
export const continuation =
  'Önceki adım kesintiye uğradı. Lütfen mevcut durumu kontrol et, kaldığın yerden devam et ve işlemi eksiksiz tamamla.'

export const isContinuation = (prompt: string | undefined) => haveSameWords(prompt, continuation)

/** What somebody has written: a turn that only goes on has no prompt of its own. */
export const writtenPrompt = (prompt: string | undefined) => (isContinuation(prompt) ? undefined : prompt)

import { captionsOf, type PictureFile } from './pictures'
import { topics, type FigureName } from './topics'

export interface CardVisual {
  imgFile: PictureFile
  bookTitleTr: string
  bookTitleGr: string
  figure: FigureName
}

/** Finds the picture and the drawn figure for a text by what it speaks of. There always is one. */
export function resolveCardVisual(textTr = '', textGr = '', chapterId = ''): CardVisual {
  const text = `${textTr} ${textGr}`.toLowerCase()
  const names = (words: string[]) => words.some((word) => text.includes(word))
  const topic =
    topics.find(({ triggers, chapterId: own }) => names(triggers) || (own && own === chapterId)) ?? topics.at(-1)!
  const imgFile = topic.variants.find(([words]) => names(words))?.[1] ?? topic.picture
  return { imgFile, ...captionsOf(imgFile), figure: topic.figure }
}

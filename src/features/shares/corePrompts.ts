/**
 * Words about this application itself. A blank stands for any white space, and "…" for an ending of ASCII letters: a
 * Turkish letter ends the word, as far as the pattern is concerned.
 */
const phrases = [
  'interaktif okuma pencere…',
  'doküman görüntüleyic…',
  'ana sohbet ekran…',
  'sohbet alan…',
  'chat input',
  'ses küre…',
  'sesli istem bar…',
  'sesli komut gönderme',
  'tovin arayüz…',
  'tovin ui',
  'tovin gateway',
  'tovin fabrika',
  'yaratım alan…',
  'istem gezinme kutus…',
  'istem sayac…',
  'akıllı model rozet…',
  'kullanılan araçlar akordiyon…',
  'düşünce süreci başlığ…',
]

const patterns = phrases.map((phrase) => phrase.replaceAll(' ', '\\s+').replace('…', '\\w*'))
const core = new RegExp(`(?<!\\w)(?:${patterns.join('|')})(?!\\w)`, 'i')

/** The prompt is about this application itself, which is developed in the root project. */
export const isTovinCorePrompt = (text: unknown): boolean => typeof text === 'string' && core.test(text)

/**
 * On a dead network a request can hang for minutes, and its asker would wait as long. Old web views know no signal that
 * ends it.
 */
export function inTime<T>(answer: Promise<T>, limit: number): Promise<T> {
  return new Promise((resolve, reject) => {
    answer.then(resolve, reject)
    setTimeout(() => reject(new Error('Sunucudan yanıt gelmedi.')), limit)
  })
}

import { Refusal } from '../api.ts'

/** So many letters a phone still shows. */
export const mostLetters = 3_000_000

export const tooLarge = () => new Refusal(413, 'Bu dosya burada gösterilemeyecek kadar büyük. İndirip açabilirsiniz.')

import { expect, it } from 'vitest'
import { outcomeOf } from './outcome'

it.each([
  ['Bitti.', false, undefined],
  ['Yarım\n\n*(Kullanıcı tarafından durduruldu)*', false, 'Durduruldu'],
  ['Yarım\n\n*(İşlem kullanıcı tarafından durduruldu)*', false, 'Durduruldu'],
  ['\n\n❌ **Hata:** Bağlantı yok', false, 'Tamamlanamadı'],
  ['Yarım\n\n❌ **Hata:** Kesildi', true, 'Yarıda kaldı'],
  ['Şöyle yazılır:\n\n❌ **Hata:** örneği\n\nBitti.', false, undefined],
])('says how an answer ended: %o', (text, canResume, words) => {
  expect(outcomeOf({ id: 'a', sender: 'tovin', text, canResume })?.words).toBe(words)
})

/** Said of an order behind which nothing stands yet: "çalıştırma" tells what would carry it out. */
export const notedHere = (missing: string) => `Yalnızca burada not edildi, ${missing} bağlı değil`

/** Said of a prompt that waits in the chat's field until its owner sends it. */
export const leftInChat = 'Sohbetin yazı alanına bırakıldı'

/** Said of an order behind which nothing stands yet: "çalıştırma" tells what would carry it out. */
export const notedHere = (missing: string) => `Yalnızca burada not edildi, ${missing} bağlı değil`

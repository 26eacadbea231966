/** What the sender of a prompt reads while the server cannot be reached. */
export const promptWaits = 'Sunucu yeniden başlıyor, isteminiz güvenli kuyrukta otomatik iletiliyor...'

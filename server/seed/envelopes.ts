/**
 * Stored prompts in every form that the company's server has written around a user's words over time. The page shows
 * only the words.
 */
export const envelopes: string[] = [
  // The agent runtime wraps the input of a turn.
  `<USER_REQUEST>
Zarf: çalışma ortamının etiketleri
</USER_REQUEST>
<ADDITIONAL_METADATA>
Yerel saat: 09:05. Açık dosya: src/main/App.vue
</ADDITIONAL_METADATA>
<USER_SETTINGS_CHANGE>
Model seçimi otomatik yapıldı.
</USER_SETTINGS_CHANGE>
<SYSTEM_MESSAGE>
Yanıtı Türkçe ver.
</SYSTEM_MESSAGE>`,

  `<!-- TOVIN_AUTONOMOUS_PERSONA_START -->
[TOVIN OTONOM İŞ AKIŞI & PERSONA AKTİVASYONU]
🎭 PERSONA DİREKTİFİ: Kıdemli arayüz geliştiricisi gibi düşün.
<!-- TOVIN_AUTONOMOUS_PERSONA_END -->
<!-- TOVIN_AUTONOMOUS_SLASH_COMMAND_START -->
[TOVIN OTONOM AJANİK ÇALIŞMA DİREKTİFİ]
⚡ AJANİK ÇALIŞMA DİREKTİFİ: Önce planla, sonra uygula, en sonda denetle.
<!-- TOVIN_AUTONOMOUS_SLASH_COMMAND_END -->

Zarf: persona ve çalışma direktifi`,

  `<!-- TOVIN_AUTO_RAG_CONTEXT_START -->
[OTOMATİK BİLGİ TABANI (RAG) KAYNAKLARI]
- [Teslimat kuralları [2026-03]]: Soğuk zincir ürünleri sabah altıda yola çıkar.
- [Fiyat listesi] ⚠️ 90 günden eski: Toptan fiyatlar KDV hariçtir.

⚠️ [GÜNCELLİK UYARISI]: Fiyatları güncel listeyle karşılaştır.

| Ürün | Koli |
| --- | ---: |
| Baklava | 24 |
<!-- TOVIN_AUTO_RAG_CONTEXT_END -->

Zarf: bilgi tabanından kaynaklar`,

  `<!-- TOVIN_CONTEXT_PREFIX_START -->
[Önceki Sohbet Bağlamı: Yayın hazırlığı #1]
> Kullanıcı: Sürüm notlarını yaz.
> Tovin: Notlar hazır.
<!-- TOVIN_CONTEXT_PREFIX_END -->

Zarf: önceki sohbetin bağlamı`,

  `<!-- TOVIN_CONTEXT_PREFIX_START -->
[TOVIN YARATIM ALANI — ALT PROJE YÜRÜTME DİREKTİFİ]
Bu istem bir alt projeye aittir. Ana projenin kurallarını temel alarak yanıt ver.
<!-- TOVIN_CONTEXT_PREFIX_END -->

Zarf: alt proje direktifi`,

  `<!-- TOVIN_REPLY_CONTEXT_START -->
[Bu istem Tovin'nın önceki yanıtına istinaden yazılmıştır.]
> **Alıntılanan Yanıt/İstem Bağlamı:**
> Testlerin hepsi geçti.
<!-- TOVIN_REPLY_CONTEXT_END -->

Zarf: alıntılanan yanıt

<!-- TOVIN_REPLY_TO: {"id":"step_1","sender":"tovin","snippet":"Testlerin hepsi geçti.","context_text":"Testlerin hepsi geçti."} -->`,

  `Zarf: ek listesi

<!-- TOVIN_ATTACHMENTS: [{"id":"att_ornek","name":"simge.svg","filename":"simge.svg","path":"","url":"/icon.svg","thumb_url":null,"size":1024,"type":"image/svg+xml","is_image":true}] -->`,

  `Zarf: eski ek notu

📎 Ekli Dosyalar / Belgeler:
- [Görsel 1] ekran.png (/uploads/ekran.png)
- [Belge] sözleşme.pdf (/uploads/sozlesme.pdf)

(Yukarıdaki dosya, görsel, video veya otomatik açılmış ZIP klasörü içindeki dosyaları doğrudan view_file veya terminal araçlarıyla inceleyebilirsin.)`,

  `[KRİTİK SİSTEM DİREKTİFİ: Canlı veritabanına yazma.]

[ÖNEMLİ SÜREKLİLİK TALİMATI: Önceki adımları yineleme, kaldığınız yerden tamamlayın.]

Zarf: koruma ve süreklilik talimatları`,

  `Önceki adım sistem kesintisi nedeniyle yarım kaldı. Lütfen kaldığın yerden şu istemi tamamla:

Zarf: kesintiden sonra yinelenen istem`,

  `Kullanıcı İsteminde Güncelleme Yaptı: Zarf: güncellenen istem`,

  `Önceki talebime ek olarak şunu da yap: Zarf: ek talep`,

  `[Bu ek talep Tovin'nın son yanıtına istinaden yazılmıştır.]
> Liste hazır.

Zarf: eski yanıt başlığı`,

  `[Doküman: teklif.pdf (/belgeler/teklif.pdf)]

Zarf: belge görüntüleyiciden gelen istem`,

  `[CRM Kişi · Sıfır Bağlam: Elif Demir]

Zarf: müşteri kartından gelen istem`,

  `[TOVIN OTONOM İŞ AKIŞI & PERSONA AKTİVASYONU]
🎭 PERSONA DİREKTİFİ: Sabırlı bir öğretmen gibi anlat.

Zarf: işaretsiz eski persona`,

  `[OTOMATİK BİLGİ TABANI (RAG) KAYNAKLARI — 1 sonuç]
- [Kurulum]: Sunucu iki dakikada açılır.

Zarf: işaretsiz eski kaynaklar`,
]

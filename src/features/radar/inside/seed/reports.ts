export type ReportMode = 'deploy' | 'academy' | 'library'

interface ReportTexts {
  /** Where its draft is kept on the device. */
  draftKey: string
  executed: string
  /** What goes into the chat where nothing was written. */
  prompt(version: string): string
  /** Heard where the device recognises no speech. */
  dictated: string
}

export const reportTexts: Record<ReportMode, ReportTexts> = {
  deploy: {
    draftKey: 'tovin_radar_prompt_draft',
    executed: '🚀 İcraat başlatıldı! Karar kütüğü ve DMS kaydı mühürlendi.',
    prompt: (version) => `Radar Günlük Devreye Alma Raporu v${version} maddeleri onaylandı ve icraata başlandı.`,
    dictated:
      'KuloTerin vektör indeksi yamasını hemen test ortamına kur ve görsel adresi güvenlik kuralını tüm repolara mühürle.',
  },
  academy: {
    draftKey: 'tovin_academy_prompt_draft',
    executed: "🎓 Akademi yetenek icraatı başlatıldı! Aksakallar Meclisi ve DMS'ye mühürlendi.",
    prompt: (version) => `Radar Akademi Yetenek Evrimi Raporu (${version}) maddeleri onaylandı.`,
    dictated:
      'Değer denklemi kuralını Kutay’ın satış tekliflerine, kanca formülünü de Alaz’ın kısa video şablonlarına uygula.',
  },
  library: {
    draftKey: 'tovin_library_prompt_draft',
    executed: '📚 Kütüphane zihin haritaları ve stratejik kanunlar Tovin bilişsel belleğine mühürlendi!',
    prompt: (version) =>
      `Radar Kütüphane Bilgi Kütüğü (${version}) onaylandı. Kitaplardaki zihinsel modeller C-Suite ajanlarına mühürlendi.`,
    dictated:
      'Zero to One’ın küçük pazar kuralını $100M Offers’ın garantileriyle birleştirip Pendro sabah kutusunun lansmanına işle.',
  },
}

/*
 * Builds the seventh department of the line, one group of three tasks that lead from a knowledge
 * base over a voice assistant to outbound sales. Each call makes new objects, and group fills in
 * the ids, states and gates that the seeds leave out. The tasks lean on each other by code: 7.2
 * and 7.3 both wait for 7.1, whose file SUPPORT_RAG.json they name as input. They also wait for
 * tasks of scope, release and marketing, so those departments have to stand earlier in the list.
 */
import { group } from './task'

/**
 * The last letter of the group's id gives its code, so g-crm-a is shown as "Grup A". Codes outside
 * the second department just lose their dot: 7.3 becomes t-73, and its four substeps run from
 * s-731 with code 7.3a to s-734 with code 7.3d. No task is marked isFree, so each of the three
 * gates is required. The substeps are plain strings and therefore start with an empty metric.
 */
export const support = () => ({
  id: 'dept-crm',
  name: '7. Müşteri Destek, Sesli AI & Satış',
  icon: '🤝',
  progress: 0,
  description: 'Çok kanallı destek, çok dilli sesli AI arama temsilcisi ve müşteri geri bildirim döngüsü.',
  groups: [
    group('g-crm-a', 'Karşılama & Sesli Asistan', [
      {
        code: '7.1',
        title: 'Şirket Dokümanları RAG Bilgi Bankası (Onyx & LightRAG)',
        desc: 'Şirketin belgelerini kaynağıyla birlikte aranır hâle getirir; desteğin yalnız onaylı bilgiden yanıt vermesini sağlar.',
        agent: 'deniz',
        skills: ['onyx-rag', 'light-rag', 'support-knowledge'],
        input: 'URUN_GEREKSINIM_BELGESI.md, PROD_RELEASE.md',
        dependsOn: ['1.4', '5.2'],
        unlocks: ['7.2'],
        file: 'SUPPORT_RAG.json',
        gate: ['Bilgi Bankası Doğruluk Onayı', 'Ergin (Ürün & Kapsam Mimarı)', 'ergin'],
        substeps: [
          'Belgelerin Bölünmesi, Etiketlenmesi ve Dizine Alınması (light-rag)',
          'Yüz Gerçek Soruda Kaynaklı Yanıt Denemesi (onyx-rag)',
        ],
      },
      {
        code: '7.2',
        title: 'Çok Dilli (TR/EL/EN) Sesli Telefon Asistanı',
        desc: 'Arayanı kendi dilinde karşılar, bilgi bankasından yanıtlar ve gerektiğinde görüşmeyi bir insana bağlar.',
        agent: 'koray',
        skills: ['tovin-voice-call-agent', 'multilingual-speech'],
        input: 'SUPPORT_RAG.json',
        dependsOn: ['7.1'],
        unlocks: ['7.3', '8.1'],
        file: 'VOICE_AGENT_CONFIG.json',
        gate: ['SIP Trunk & Ses Gecikme Test Onayı (<300ms)', 'Deniz (Müşteri İlişkileri Uzmanı)', 'deniz'],
        substeps: [
          'Karşılama, Yanıt ve Devir Senaryoları (tovin-voice-call-agent)',
          'Türkçe, Yunanca ve İngilizce Gecikme Ölçümü (multilingual-speech)',
        ],
      },
      {
        code: '7.3',
        title: 'Otonom B2B Müşteri Keşfi, 29-Sinyal Kohortu & Onaylı Soğuk Satış Motoru (Zoviru DOR)',
        desc: 'Uygun işletmeleri işaretlerinden bulur, doğru kişiyi doğrular ve her ilk mesajı gönderilmeden önce onaya sunar.',
        agent: 'koray',
        skills: ['lead-signals', 'contact-verifier', 'cold-outreach'],
        input: 'CRO_MARKETING_BLUEPRINT.md, SUPPORT_RAG.json',
        dependsOn: ['6.4', '7.1'],
        unlocks: ['8.1', '8.2'],
        file: 'VEZUDA_SDR_CAMPAIGN_COHORT.json',
        gate: ['Soğuk Satış Gönderim Onayı', 'Kutay (Stratejist)', 'kutay'],
        substeps: [
          '29-Sinyal Kataloğu & 4 Aşamalı İşletme Keşfi (DISCOVER -> PROFILE -> PEOPLE -> VERIFY)',
          'Karar Vericinin ve İletişim Bilgisinin Doğrulanması (contact-verifier)',
          'Kişiye Özel İlk Mesaj ve Onay Kuyruğu (cold-outreach)',
          'Yanıtların Sınıflanması ve Görüşme Takvimi',
        ],
      },
    ]),
  ],
})

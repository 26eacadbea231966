/*
 * Builds the second department of the line as a fresh object on each call: two groups with two
 * tasks each, from the look of the screens to the investor deck. The tasks are written as short
 * seeds, and group turns them into full records with ids, a pending state and an approval gate.
 * They are tied to the rest of the line by codes and file names alone, so that a code changed here
 * has to be changed in the dependsOn and unlocks of other departments too. The department comes
 * after scope in the list that getInitialDepartments works through, which is why its tasks may
 * depend on codes such as 1.4.
 */
import { group } from './task'

/**
 * A function and not a constant, since tasks are changed in place while work goes on, and a shared
 * object would carry those changes into the next start. Codes begin with "2.", which gives ids of
 * their own form: 2.1 becomes t-cr1, and its second substep gets the id s-cr12 and the code 2.1b.
 * Task 2.2 is marked isFree, so its gate is built with required false but still names an approver.
 * The progress of 0 is a starting value; getDeptProgress counts the tasks and does not read it.
 */
export const creative = () => ({
  id: 'dept-creative',
  name: '2. Yaratıcı Medya & Tasarım',
  icon: '🎨',
  progress: 0,
  description:
    '2D UI/UX Tasarım Sistemi, Bento Grid, 3D WebGL sahneleri, AI video kurgusu ve interaktif zihin haritaları.',
  groups: [
    group('g-creative-a', 'Arayüz & 3D Web Sahnesi', [
      {
        code: '2.1',
        title: 'UI/UX Tasarım Sistemi, Bento Grid & Telemetri',
        desc: 'Renk, yazı ve boşluk değerlerini, kutu düzenini ve canlı ölçüm kartlarını bütün ekranların kullanacağı tek sisteme bağlar.',
        agent: 'isil',
        skills: ['tovin-visual-design-studio', 'tovin-telemetry-ui', 'bento-grid'],
        input: 'URUN_GEREKSINIM_BELGESI.md, ARCHITECTURE.md',
        dependsOn: ['1.4', '1.6'],
        unlocks: ['2.2', '3.5'],
        file: 'DESIGN_TOKENS.json',
        gate: ['Tasarım Sistemi Kabulü', 'Ergin (Ürün & Kapsam Mimarı)', 'ergin'],
        substeps: [
          'Renk, Yazı ve Boşluk Değerlerinin Belirlenmesi (tovin-visual-design-studio)',
          'Bento Grid Yerleşimi: Telefon, Tablet ve Masaüstü',
          'Canlı Ölçüm Kartları ve Boş Durumlar (tovin-telemetry-ui)',
        ],
      },
      {
        code: '2.2',
        title: '3D WebGL Sahnesi, İnteraktif Küre & Taktik OSINT Telemetri',
        desc: 'Dönen küreyi, ışığı ve canlı olay noktalarını kurar; sahneyi orta sınıf bir telefonda akıcı tutar.',
        agent: 'ilter',
        skills: ['webgl-scene', 'globe-telemetry', 'osint-stream'],
        input: 'DESIGN_TOKENS.json, TELEMETRY_STREAM.json',
        dependsOn: ['2.1', '1.2'],
        unlocks: ['3.5'],
        file: '3D_SCENE_SPEC.json',
        gate: ['3D Performans & 60fps Akıcılık Testi', 'Işıl (UI/UX Tasarım Mimarı)', 'isil'],
        isFree: true,
        substeps: [
          'Sahne, Işık ve Kamera Düzeni (webgl-scene)',
          'Küre Üzerinde Canlı Olay Katmanı (globe-telemetry)',
          'Telefonda Kare Hızı Ölçümü ve Sadeleştirme',
        ],
      },
    ]),
    group('g-creative-b', 'AI Video Prodüksiyon & Bilişsel Sunum', [
      {
        code: '2.3',
        title: 'AI Karakter Tutarlılığı & Otonom Video Kurgusu',
        desc: 'Karakterin yüzünü, sesini ve giysisini her sahnede aynı tutar; kısa videoları senaryodan kurguya kadar tek hatta üretir.',
        agent: 'alaz',
        skills: ['character-consistency', 'video-pipeline', 'voice-cast'],
        input: 'IDEA_BOARD.md, DESIGN_TOKENS.json',
        dependsOn: ['1.1', '2.1'],
        unlocks: ['6.1'],
        file: 'CHARACTER_SHEET_SPEC.json',
        gate: ['Karakter & Marka Uyumu Onayı', 'Aksakallar Meclisi (Yüksek Karar Meclisi)', 'aksakallar'],
        substeps: [
          'Karakter Kartı: Yüz, Ses ve Kostüm Sabitleri (character-consistency)',
          'Sahne Listesinden Otomatik Kurgu ve Altyazı (video-pipeline)',
        ],
      },
      {
        code: '2.4',
        title: 'Yatırımcı Pitch-Deck & İnteraktif Markmap Zihin Haritası',
        desc: 'Yatırımcıya on iki sayfada derdi, çözümü ve sayıları anlatır; ayrıntıları açılıp kapanan bir zihin haritasına taşır.',
        agent: 'sunay',
        skills: ['pitch-deck-builder', 'markmap-mindmap'],
        input: 'URUN_GEREKSINIM_BELGESI.md, ARCHITECTURE.md',
        dependsOn: ['1.4'],
        unlocks: ['8.1'],
        file: 'PITCH_DECK.pptx',
        gate: ['Sunum Yayın Onayı', 'Orvel (Pravim) [Yatırımcı Sunum Onayı]', 'orvel'],
        substeps: [
          'On İki Sayfalık Hikâye ve Sayı Sayfaları (pitch-deck-builder)',
          'Kapsamdan Etkileşimli Zihin Haritası Üretme (markmap-mindmap)',
        ],
      },
    ]),
  ],
})

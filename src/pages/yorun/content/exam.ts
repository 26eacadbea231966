/*
 * Holds the coming exam with its model answers, and a record of corrections, both as plain data
 * that curriculum.ts places in the app's settings. The exam texts come in Turkish and Greek pairs,
 * and the content test measures and compares them through the curriculum. The audit entries are
 * not among those pairs: they have an issue and a fix in Turkish only, while their sources are
 * named in either language. Four of them are marked as corrected; the last is marked as verified,
 * because the comparison called for no change.
 */
import type { AuditEntry, UpcomingExam } from './records'

/**
 * The day stands here three times, once in date and once in each title together with its weekday,
 * and nothing derives one from another, so they must change together. The numbered marks tie a
 * Turkish word to its Greek one within a single pair of texts and start anew in the next: in
 * question 1 the mark c2 is on the word for "where to", in its answer on Pindos. Both sides of a
 * pair need the same marks. With its marks a question may have up to 300 characters and an answer
 * up to 400.
 */
export const upcomingExam: UpcomingExam = {
  date: '2026-10-19',
  title_tr: 'Pazartesi 19/10/2026 • Tarih sınavı: 1., 2., 3. ve 4. bölümler',
  title_gr: 'Δευτέρα 19/10/2026 • Διαγώνισμα Ιστορίας: κεφάλαια 1, 2, 3 και 4',
  notebook_questions: [
    {
      no: 1,
      q_tr: '<c1>Dorlar</c1> nereden geldi ve <c2>nereye</c2> yerleşti?',
      q_gr: 'Από πού ήρθαν οι <c1>Δωριείς</c1> και <c2>πού</c2> εγκαταστάθηκαν;',
      a_tr: '<c1>Dorlar</c1> yaklaşık M.Ö. 1100 yıllarında kuzeydeki <c2>Pindos</c2> dağlarından güneye indi. Bir süre Orta Yunanistan’da kaldılar. Sonra denizi sallarla geçip <c3>Peloponez</c3> yarımadasına vardılar. Evrotas ırmağının vadisinde <c4>Sparta</c4> şehrini kurdular.',
      a_gr: 'Οι <c1>Δωριείς</c1> κατέβηκαν γύρω στο 1100 π.Χ. από την <c2>Πίνδο</c2> προς τον νότο. Για λίγο καιρό έμειναν στη Στερεά Ελλάδα. Έπειτα πέρασαν τη θάλασσα με σχεδίες και τελικά έφτασαν στην <c3>Πελοπόννησο</c3>. Στην κοιλάδα του Ευρώτα ίδρυσαν τη <c4>Σπάρτη</c4>.',
    },
    {
      no: 2,
      q_tr: 'Yunanlar neden <c1>koloniler</c1> kurdu ve <c2>üç boy</c2> nerelere yerleşti?',
      q_gr: 'Γιατί ίδρυσαν οι Έλληνες <c1>αποικίες</c1> και πού εγκαταστάθηκαν τα <c2>τρία φύλα</c2>;',
      a_tr: 'Yunanlar <c1>koloniler</c1> kurdu, çünkü yurtlarında toprak azdı ve Dorlar gelmişti. Gemilerle denizi geçip Anadolu kıyısına gittiler. <c2>Aioller</c2> kuzeye, <c3>İyonlar</c3> ortaya, <c4>Dorlar</c4> güneye yerleşti. Geldikleri eski şehir onların metropolisiydi.',
      a_gr: 'Οι Έλληνες ίδρυσαν <c1>αποικίες</c1>, γιατί στον τόπο τους η γη ήταν λίγη και είχαν έρθει οι Δωριείς. Πέρασαν με πλοία απέναντι, στη Μικρά Ασία. Οι <c2>Αιολείς</c2> πήγαν βόρεια, οι <c3>Ίωνες</c3> στη μέση και οι <c4>Δωριείς</c4> νότια. Η παλιά τους πόλη ήταν η μητρόπολη.',
    },
    {
      no: 3,
      q_tr: 'Bu çağa neden <c1>geometrik</c1> deriz? <c2>Vazoları</c2> anlat.',
      q_gr: 'Γιατί λέμε αυτή την εποχή <c1>γεωμετρική</c1>; Περίγραψε τα <c2>αγγεία</c2>.',
      a_tr: 'Bu çağa <c1>geometrik</c1> deriz, çünkü ustalar <c2>vazoları</c2> geometrik şekillerle süslerdi. Kaplarda kuşak kuşak daireler, üçgenler, kareler ve <c3>menderes</c3> çizgileri vardır. Büyük <c4>amforalar</c4> mezarların üstüne dikilirdi; sonradan insan ve hayvan da çizildi.',
      a_gr: 'Λέμε αυτή την εποχή <c1>γεωμετρική</c1>, γιατί οι τεχνίτες στόλιζαν τα <c2>αγγεία</c2> με γεωμετρικά σχήματα. Υπάρχουν ζώνες με κύκλους, τρίγωνα, τετράγωνα και <c3>μαιάνδρους</c3>. Οι μεγάλοι <c4>αμφορείς</c4> στήνονταν σε τάφους· αργότερα ζωγράφιζαν και ανθρώπους και ζώα.',
    },
  ],
}

/** What comparing our answers with the child's own books and sheets has brought to light. */
export const auditReport: AuditEntry[] = [
  {
    source: 'Φύλλο εργασίας 1, soru 3',
    issue_tr: 'Kâğıtta Dorların Pindos’tan değil, denizden geldiği işaretlenmişti.',
    fix_tr: 'Doğru cevap ders kitabının 7. sayfasındaki haritaya göre “Pindos dağları” yapıldı.',
    status: 'corrected',
  },
  {
    source: 'Çalışma Kitabı S. 6, eşleştirme',
    issue_tr: 'Milet, Aiol şehirleri arasına yazılmıştı.',
    fix_tr: 'Milet bir İyon şehridir; eşleştirme haritayla karşılaştırılıp düzeltildi.',
    status: 'corrected',
  },
  {
    source: 'Çalışma Kitabı S. 8, alıştırma 2',
    issue_tr: 'Vazo süsleri arasında kalp ve hilal de işaretlenmişti.',
    fix_tr: 'Yalnız daire, üçgen, kare, eşkenar dörtgen ve menderes bırakıldı.',
    status: 'corrected',
  },
  {
    source: 'Φύλλο εργασίας 5, soru 2',
    issue_tr: 'Sesli harfleri Fenikelilerin bulduğu yazılmıştı.',
    fix_tr: 'Fenike yazısında sesli harf yoktu; onları Yunanlar ekledi.',
    status: 'corrected',
  },
  {
    source: 'Defter notu 9/10, üç sınav sorusu',
    issue_tr: 'Öğretmenin yazdırdığı üç soru defterdeki fotoğrafla karşılaştırıldı.',
    fix_tr: 'Sorular ve örnek cevaplar ders kitabıyla uyumlu; değişiklik gerekmedi.',
    status: 'verified',
  },
]

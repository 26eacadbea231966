import { inChapter } from './inChapter'

export const reviewQuestions = inChapter('history', 'hist-rev1', [
  {
    id: 'q-rev-01',
    type: 'fill_blank',
    source: 'Defter notu 9/10 • Τετράδιο Ιστορίας, ερώτηση 1',
    priority_fix: true,
    q_tr: 'Boşluğu doldur: Dorlar ______ indi ve Peloponez yarımadasına yerleşti.',
    q_gr: 'Συμπλήρωσε το κενό: Οι Δωριείς κατέβηκαν ______ και εγκαταστάθηκαν στην Πελοπόννησο.',
    options: [
      { id: 'a', tr: '<c1>Pindos</c1> dağlarından', gr: 'από τα βουνά της <c1>Πίνδου</c1>' },
      { id: 'b', tr: '<c1>Anadolu</c1> kıyılarından', gr: 'από τις ακτές της <c1>Μικράς Ασίας</c1>' },
    ],
    correct: 'a',
    exp_tr:
      'Önce <c1>Pindos</c1>, sonra Orta Yunanistan, en son Peloponez: üç durağı sırayla söylersen cevap tam olur.',
    exp_gr:
      'Πρώτα η <c1>Πίνδος</c1>, μετά η Στερεά Ελλάδα, στο τέλος η Πελοπόννησος: πες τους τρεις σταθμούς με τη σειρά.',
  },
  {
    id: 'q-rev-02',
    type: 'fill_blank',
    source: 'Defter notu 9/10 • Τετράδιο Ιστορίας, ερώτηση 2',
    priority_fix: true,
    q_tr: 'Boşluğu doldur: Yunanlar Anadolu kıyısında yeni şehirler, yani ______ kurdu.',
    q_gr: 'Συμπλήρωσε το κενό: Οι Έλληνες ίδρυσαν στα παράλια της Μικράς Ασίας νέες πόλεις, δηλαδή ______.',
    options: [
      { id: 'a', tr: 'uzak kıyılarda <c1>koloniler</c1>', gr: '<c1>αποικίες</c1> σε μακρινές ακτές' },
      { id: 'b', tr: 'yüksek tepelerde <c1>tapınaklar</c1>', gr: '<c1>ναούς</c1> σε ψηλές κορυφές' },
    ],
    correct: 'a',
    exp_tr:
      'Yeni şehir <c1>kolonidir</c1>, eski şehir metropolis. Kuzeye Aioller, ortaya İyonlar, güneye Dorlar yerleşti.',
    exp_gr:
      'Η νέα πόλη είναι η <c1>αποικία</c1>, η παλιά η μητρόπολη. Βόρεια πήγαν οι Αιολείς, στη μέση οι Ίωνες, νότια οι Δωριείς.',
  },
  {
    id: 'q-rev-03',
    type: 'fill_blank',
    source: 'Defter notu 9/10 • Τετράδιο Ιστορίας, ερώτηση 3',
    priority_fix: true,
    q_tr: 'Boşluğu doldur: Bu çağa ______ deriz, çünkü vazolar düzgün şekillerle süslenirdi.',
    q_gr: 'Συμπλήρωσε το κενό: Λέμε αυτή την εποχή ______, γιατί στόλιζαν τα αγγεία με κανονικά σχήματα.',
    options: [
      { id: 'a', tr: '<c1>Geometrik</c1> Çağ', gr: '<c1>γεωμετρική</c1> εποχή' },
      { id: 'b', tr: '<c1>Buzul</c1> Çağı', gr: 'εποχή των <c1>παγετώνων</c1>' },
    ],
    correct: 'a',
    exp_tr:
      'Daireler, üçgenler, kareler ve menderesler: hepsi <c1>geometrik</c1> şekillerdir. Çağ adını onlardan aldı.',
    exp_gr:
      'Κύκλοι, τρίγωνα, τετράγωνα και μαίανδροι: όλα είναι <c1>γεωμετρικά</c1> σχήματα. Από αυτά πήρε το όνομά της η εποχή.',
  },
  {
    id: 'q-rev-04',
    type: 'multiple_choice',
    source: 'Özet kâğıdı • Φύλλο επανάληψης, ερώτηση 8',
    q_tr: 'Aşağıdakilerden hangisini <c1>Homeros</c1> anlattı?',
    q_gr: 'Ποιο από αυτά το διηγήθηκε ο <c1>Όμηρος</c1>;',
    options: [
      { id: 'a', tr: '<c1>Odysseus</c1>’un eve dönüşünü', gr: 'Την επιστροφή του <c1>Οδυσσέα</c1>' },
      { id: 'b', tr: '<c1>Lidyalıların</c1> ilk parasını', gr: 'Το πρώτο νόμισμα των <c1>Λυδών</c1>' },
      { id: 'c', tr: '<c1>Fenikelilerin</c1> harflerini', gr: 'Τα γράμματα των <c1>Φοινίκων</c1>' },
    ],
    correct: 'a',
    exp_tr: 'Homeros iki destan anlattı: savaşın destanı İlyada ve <c1>Odysseus</c1>’un yolculuğu olan Odysseia.',
    exp_gr:
      'Ο Όμηρος διηγήθηκε δύο έπη: την Ιλιάδα, για τον πόλεμο, και την Οδύσσεια, για το ταξίδι του <c1>Οδυσσέα</c1>.',
  },
])

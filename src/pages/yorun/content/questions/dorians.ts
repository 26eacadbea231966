/*
 * Holds the quiz questions on the Dorians and Sparta, as a first group of ten and a later group of
 * two. Both are stamped by inChapter with 'history' and 'hist-ch1', so they form one chapter even
 * though bank.ts places them far apart. The first group opens INITIAL_QUESTIONS and takes indexes
 * 0 to 9, which puts the first colony question at index 10. An eleventh entry in that group would
 * move everything behind it by one place, whereas the later group follows the other subjects and
 * leaves the earlier entries where they are.
 */
import { inChapter } from './inChapter'

/**
 * Half of these entries are true_false. They have no options, and correct holds the Greek capital
 * Σ for Σωστό (true) or Λ for Λάθος (false) instead of an option id. The comparison value is that
 * exact letter, so a similar-looking sign would be a different string. Both explanations open with
 * the same verdict: q-ch1-03 claims a move from south to north, so correct is 'Λ' and the texts
 * begin with "Yanlış" and "Λάθος". When a statement is reworded, the letter and both explanations
 * must be checked with it.
 */
export const dorianQuestions = inChapter('history', 'hist-ch1', [
  {
    id: 'q-ch1-01',
    type: 'multiple_choice',
    source: 'Defter notu 9/10 • Τετράδιο Ιστορίας, ερώτηση 1',
    priority_fix: true,
    q_tr: '<c1>Dorlar</c1> Peloponez’e gelmeden önce hangi <c2>dağlarda</c2> yaşardı?',
    q_gr: 'Σε ποια <c2>βουνά</c2> ζούσαν οι <c1>Δωριείς</c1> πριν έρθουν στην Πελοπόννησο;',
    options: [
      { id: 'a', tr: '<c1>Pindos</c1> dağlarında', gr: 'Στα βουνά της <c1>Πίνδου</c1>' },
      { id: 'b', tr: '<c1>Girit</c1> dağlarında', gr: 'Στα βουνά της <c1>Κρήτης</c1>' },
      { id: 'c', tr: '<c1>Rodos</c1> dağlarında', gr: 'Στα βουνά της <c1>Ρόδου</c1>' },
    ],
    correct: 'a',
    exp_tr: '<c1>Pindos</c1>, kuzeybatıdaki uzun sıradağlardır. Dorlar orada sürülerini otlatır, sonra güneye iner.',
    exp_gr:
      'Η <c1>Πίνδος</c1> είναι η μεγάλη οροσειρά στα βορειοδυτικά. Εκεί οι Δωριείς έβοσκαν τα κοπάδια τους και μετά κατέβηκαν νότια.',
  },
  {
    id: 'q-ch1-02',
    type: 'true_false',
    source: 'Φύλλο εργασίας 1, σωστό ή λάθος • doğru mu?',
    q_tr: '<c1>Dorlar</c1> bir Yunan boyudur.',
    q_gr: 'Οι <c1>Δωριείς</c1> είναι ελληνικό φύλο.',
    correct: 'Σ',
    exp_tr: 'Doğru. <c1>Dorlar</c1> Yunanca konuşurdu; Aioller ve İyonlar gibi onlar da bir Yunan boyuydu.',
    exp_gr: 'Σωστό. Οι <c1>Δωριείς</c1> μιλούσαν ελληνικά· ήταν ελληνικό φύλο, όπως οι Αιολείς και οι Ίωνες.',
  },
  {
    id: 'q-ch1-03',
    type: 'true_false',
    source: 'Φύλλο εργασίας 1, σωστό ή λάθος • doğru mu?',
    q_tr: 'Dorlar güneyden <c1>kuzeye</c1> doğru göç etti.',
    q_gr: 'Οι Δωριείς μετακινήθηκαν από τον νότο προς τον <c1>βορρά</c1>.',
    correct: 'Λ',
    exp_tr: 'Yanlış. Tam tersi: Dorlar kuzeydeki dağlardan yola çıktı ve <c1>güneye</c1>, Peloponez’e indi.',
    exp_gr:
      'Λάθος. Έγινε το αντίθετο: οι Δωριείς ξεκίνησαν από τα βουνά του βορρά και κατέβηκαν προς τον <c1>νότο</c1>, στην Πελοπόννησο.',
  },
  {
    id: 'q-ch1-04',
    type: 'fill_blank',
    source: 'Çalışma Kitabı S. 5 • Τετράδιο Εργασιών, σταυρόλεξο',
    q_tr: 'Boşluğu doldur: Dorların bir süre kaldığı bölgeye onların adından dolayı ______ dendi.',
    q_gr: 'Συμπλήρωσε το κενό: Η περιοχή όπου έμειναν για λίγο οι Δωριείς ονομάστηκε από αυτούς ______.',
    options: [
      { id: 'a', tr: '<c1>Doris</c1> bölgesi', gr: '<c1>Δωρίδα</c1> (η γη των Δωριέων)' },
      { id: 'b', tr: '<c1>Troya</c1> bölgesi', gr: '<c1>Τροία</c1> (η γη των Τρώων)' },
    ],
    correct: 'a',
    exp_tr: '<c1>Doris</c1>, “Dorların yurdu” demektir. Orta Yunanistan’daki bu küçük bölge göçün durağıydı.',
    exp_gr:
      '<c1>Δωρίδα</c1> σημαίνει «η γη των Δωριέων». Αυτή η μικρή περιοχή στη Στερεά Ελλάδα ήταν ένας σταθμός στον δρόμο τους.',
  },
  {
    id: 'q-ch1-05',
    type: 'multiple_choice',
    source: 'Ders Kitabı S. 6 • Βιβλίο Μαθητή, σελίδα 6',
    q_tr: 'Dorlar <c1>Sparta</c1> şehrini nerede kurdu?',
    q_gr: 'Πού ίδρυσαν οι Δωριείς τη <c1>Σπάρτη</c1>;',
    options: [
      { id: 'a', tr: '<c1>Evrotas</c1> ırmağının vadisinde', gr: 'Στην κοιλάδα του ποταμού <c1>Ευρώτα</c1>' },
      { id: 'b', tr: 'Ege’de küçük bir <c1>adada</c1>', gr: 'Σε ένα μικρό <c1>νησί</c1> του Αιγαίου' },
    ],
    correct: 'a',
    exp_tr: 'Sparta, <c1>Evrotas</c1> ırmağının suladığı bereketli vadidedir. Buğday ve zeytin burada iyi yetişir.',
    exp_gr:
      'Η Σπάρτη βρίσκεται στην εύφορη κοιλάδα που ποτίζει ο <c1>Ευρώτας</c1>. Εκεί μεγαλώνουν εύκολα το σιτάρι και οι ελιές.',
  },
  {
    id: 'q-ch1-06',
    type: 'true_false',
    source: 'Φύλλο εργασίας 2, σωστό ή λάθος • doğru mu?',
    q_tr: 'Sparta’nın aynı anda <c1>iki kralı</c1> vardı.',
    q_gr: 'Η Σπάρτη είχε συγχρόνως <c1>δύο βασιλιάδες</c1>.',
    correct: 'Σ',
    exp_tr: 'Doğru. Sparta’yı hep <c1>iki kral</c1> birden yönetirdi. Böylece biri tek başına çok güçlenemezdi.',
    exp_gr:
      'Σωστό. Στη Σπάρτη βασίλευαν πάντα <c1>δύο βασιλιάδες</c1> μαζί. Έτσι κανείς δεν γινόταν μόνος του πολύ δυνατός.',
  },
  {
    id: 'q-ch1-07',
    type: 'multiple_choice',
    source: 'Ders Kitabı S. 7 • Βιβλίο Μαθητή, σελίδα 7',
    priority_fix: true,
    q_tr: 'Kararları az sayıda soylunun verdiği yönetime ne <c1>ad</c1> verilir?',
    q_gr: 'Πώς <c1>λέγεται</c1> το πολίτευμα όπου αποφασίζουν λίγοι ευγενείς;',
    options: [
      { id: 'a', tr: '<c1>Oligarşi</c1>: azın yönetimi', gr: '<c1>Ολιγαρχία</c1>: αποφασίζουν οι λίγοι' },
      { id: 'b', tr: '<c1>Demokrasi</c1>: halkın yönetimi', gr: '<c1>Δημοκρατία</c1>: αποφασίζει ο λαός' },
      { id: 'c', tr: '<c1>Monarşi</c1>: tek kişinin yönetimi', gr: '<c1>Μοναρχία</c1>: αποφασίζει ένας μόνο' },
    ],
    correct: 'a',
    exp_tr: 'Yunancada “oligos” az demektir. <c1>Oligarşide</c1> kararları az kişi verir; Sparta böyleydi.',
    exp_gr: 'Η λέξη «ολίγος» σημαίνει λίγος. Στην <c1>ολιγαρχία</c1> αποφασίζουν λίγοι· έτσι ήταν η Σπάρτη.',
  },
  {
    id: 'q-ch1-08',
    type: 'true_false',
    source: 'Φύλλο εργασίας 2, σωστό ή λάθος • doğru mu?',
    q_tr: '<c1>Helotlar</c1> Sparta’nın özgür askerleriydi.',
    q_gr: 'Οι <c1>είλωτες</c1> ήταν οι ελεύθεροι στρατιώτες της Σπάρτης.',
    correct: 'Λ',
    exp_tr:
      'Yanlış. <c1>Helotlar</c1> özgür değildi. Spartalılar için tarlalarda çalışır, ürünün çoğunu onlara verirlerdi.',
    exp_gr:
      'Λάθος. Οι <c1>είλωτες</c1> δεν ήταν ελεύθεροι. Δούλευαν στα χωράφια και έδιναν το μεγαλύτερο μέρος της σοδειάς στους Σπαρτιάτες.',
  },
  {
    id: 'q-ch1-09',
    type: 'fill_blank',
    source: 'Çalışma Kitabı S. 5 • Τετράδιο Εργασιών, άσκηση 2',
    q_tr: 'Boşluğu doldur: Dorların silahları çok sert bir metalden, ______ yapılırdı.',
    q_gr: 'Συμπλήρωσε το κενό: Τα όπλα των Δωριέων ήταν από ένα πολύ σκληρό μέταλλο, το ______.',
    options: [
      { id: 'a', tr: 'Gri ve sert <c1>demirden</c1>', gr: 'Το γκρίζο και σκληρό <c1>σίδερο</c1>' },
      { id: 'b', tr: 'Sarı ve yumuşak <c1>altından</c1>', gr: 'Το κίτρινο και μαλακό <c1>χρυσάφι</c1>' },
    ],
    correct: 'a',
    exp_tr: '<c1>Demir</c1> serttir ve keskin olur. Altın ise parlaktır ama yumuşaktır: ondan iyi kılıç olmaz!',
    exp_gr: 'Το <c1>σίδερο</c1> είναι σκληρό και κόβει. Το χρυσάφι λάμπει, αλλά είναι μαλακό: καλό σπαθί δεν γίνεται!',
  },
  {
    id: 'q-ch1-10',
    type: 'true_false',
    source: 'Φύλλο εργασίας 1, σωστό ή λάθος • doğru mu?',
    q_tr: 'Dorların göçü M.Ö. <c1>1100</c1> yıllarında başladı.',
    q_gr: 'Η μετακίνηση των Δωριέων άρχισε γύρω στο <c1>1100</c1> π.Χ.',
    correct: 'Σ',
    exp_tr:
      'Doğru. Bu, günümüzden <c1>üç bin yıldan</c1> daha eski bir zaman. O kadar eski ki, olanları yazan kimse yoktu!',
    exp_gr:
      'Σωστό. Αυτό έγινε πριν από <c1>τρεις χιλιάδες χρόνια</c1> και περισσότερα. Είναι τόσο παλιά, που κανείς δεν τα έγραψε τότε!',
  },
])

/**
 * The ids run on from q-ch1-10, and q-ch1-11 uses the same Σ or Λ convention without options. Tags
 * pair words between the two languages, not between fields: in q-ch1-12, c1 marks the age seven in
 * the question, the soldier or merchant in the options and "together" in the explanation. Word
 * order may differ between the languages, as in q-ch1-01, where Turkish names the Dorians (c1)
 * first and Greek the mountains (c2). When a text is edited, each number has to stay on the word
 * with the same meaning in the other language.
 */
export const laterDorianQuestions = inChapter('history', 'hist-ch1', [
  {
    id: 'q-ch1-11',
    type: 'true_false',
    source: 'Özet kâğıdı • Περίληψη κεφαλαίου 1, πρόταση 4',
    q_tr: 'Dorlar Peloponez’e geçerken <c1>sal</c1> kullandı.',
    q_gr: 'Οι Δωριείς πέρασαν στην Πελοπόννησο με <c1>σχεδίες</c1>.',
    correct: 'Σ',
    exp_tr: 'Doğru. Aradaki deniz dardır; ağaç gövdelerinden yapılmış <c1>sallar</c1> karşıya geçmeye yetti.',
    exp_gr:
      'Σωστό. Το πέρασμα της θάλασσας είναι στενό· έφταναν οι <c1>σχεδίες</c1> από κορμούς δέντρων για να περάσουν.',
  },
  {
    id: 'q-ch1-12',
    type: 'multiple_choice',
    source: 'Ders Kitabı S. 7 • Βιβλίο Μαθητή, σελίδα 7',
    q_tr: 'Spartalı erkek çocuklar <c1>yedi</c1> yaşına gelince ne olurdu?',
    q_gr: 'Τι γινόταν όταν τα αγόρια της Σπάρτης έκλειναν τα <c1>επτά</c1> χρόνια;',
    options: [
      {
        id: 'a',
        tr: 'Evden ayrılır, <c1>asker</c1> olmayı öğrenirlerdi',
        gr: 'Έφευγαν από το σπίτι και μάθαιναν να γίνουν <c1>στρατιώτες</c1>',
      },
      {
        id: 'b',
        tr: 'Gemiye biner, <c1>tüccar</c1> olmayı öğrenirlerdi',
        gr: 'Έμπαιναν σε πλοίο και μάθαιναν να γίνουν <c1>έμποροι</c1>',
      },
    ],
    correct: 'a',
    exp_tr: 'Sparta’da çocuklar küçük yaşta <c1>birlikte</c1> yaşar, koşar, güreşir ve dayanıklı olmayı öğrenirdi.',
    exp_gr: 'Στη Σπάρτη τα παιδιά ζούσαν από μικρά <c1>μαζί</c1>, έτρεχαν, πάλευαν και μάθαιναν να αντέχουν.',
  },
])

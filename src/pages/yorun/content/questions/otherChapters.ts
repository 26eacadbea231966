/*
 * Builds three sets of bilingual questions: a history review, the archaic age, and single
 * questions for language, maths and environment. The first two sets each come from one inChapter
 * call, since all their entries share a chapter. The third joins the results of three calls,
 * because its entries differ in both subject and chapter. The sets share no state and do not
 * depend on each other; each is computed once at module load and exported as a flat array whose
 * entries already carry their subject and chapter ids.
 */
import { inChapter } from './inChapter'

/**
 * The missing words must fit the sentence in both languages, endings included. In q-rev-01 "Dorlar
 * ______ indi" needs a "from" form, so the Turkish options end in "-dan" ("dağlarından",
 * "kıyılarından") and the Greek ones begin with "από". The wrong option takes the same form, so
 * grammar alone does not give the answer away. The source text is no key: q-rev-01 has the same
 * source as q-ch1-01, and q-rev-02 the same as q-ch2-01. Only the id tells such entries apart.
 * Entries without priority_fix, such as q-rev-04, omit the field instead of setting it to false.
 */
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

/**
 * The two languages are edited as a pair, even where they are built differently. The year in
 * q-arch-02 is "M.Ö. 776" in Turkish but "776 π.Χ." in Greek, with the era mark before or after
 * the number, so a changed date has to be changed twice. In q-arch-03 the Turkish option "madeni
 * parayı" already has the object ending that "ilk ______ bastı" requires, and the wrong "kâğıt
 * kitabı" has it too. The tag may cover part of an option: the Greek one marks "νόμισμα" and
 * leaves "μεταλλικό" outside.
 */
export const archaicQuestions = inChapter('history', 'hist-arch1', [
  {
    id: 'q-arch-01',
    type: 'multiple_choice',
    source: 'Sınıf notları • Σημειώσεις τάξης, 2η ενότητα',
    q_tr: '<c1>Şehir devleti</c1> ne demektir?',
    q_gr: 'Τι σημαίνει <c1>πόλη-κράτος</c1>;',
    options: [
      {
        id: 'a',
        tr: 'Kendi <c1>yasaları</c1> ve ordusu olan şehir',
        gr: 'Μια πόλη με δικούς της <c1>νόμους</c1> και στρατό',
      },
      {
        id: 'b',
        tr: 'İçinde hiç <c1>insan</c1> yaşamayan şehir',
        gr: 'Μια πόλη όπου δεν ζει κανένας <c1>άνθρωπος</c1>',
      },
      {
        id: 'c',
        tr: 'Yalnız bir <c1>tapınaktan</c1> oluşan şehir',
        gr: 'Μια πόλη που έχει μόνο έναν <c1>ναό</c1>',
      },
    ],
    correct: 'a',
    exp_tr: 'Atina ve Sparta birer şehir devletiydi: her biri kendi <c1>yasalarını</c1> yapar, kendi kararını verirdi.',
    exp_gr:
      'Η Αθήνα και η Σπάρτη ήταν πόλεις-κράτη: η καθεμιά έφτιαχνε τους <c1>νόμους</c1> της και αποφάσιζε μόνη της.',
  },
  {
    id: 'q-arch-02',
    type: 'fill_blank',
    source: 'Sınıf notları • Σημειώσεις τάξης, Ολυμπία',
    q_tr: 'Boşluğu doldur: M.Ö. 776 yılında Zeus onuruna ilk ______ yapıldı.',
    q_gr: 'Συμπλήρωσε το κενό: Το 776 π.Χ. έγιναν προς τιμήν του Δία οι πρώτοι ______.',
    options: [
      { id: 'a', tr: '<c1>Olimpiyat</c1> Oyunları', gr: '<c1>Ολυμπιακοί</c1> Αγώνες' },
      { id: 'b', tr: '<c1>Satranç</c1> Oyunları', gr: '<c1>Σκακιστικοί</c1> Αγώνες' },
    ],
    correct: 'a',
    exp_tr: 'İlk <c1>Olimpiyatlarda</c1> yalnız bir koşu vardı. Kazanan altın değil, zeytin dalından bir taç alırdı!',
    exp_gr:
      'Στους πρώτους <c1>Ολυμπιακούς</c1> υπήρχε μόνο ένας δρόμος. Ο νικητής δεν έπαιρνε χρυσάφι, αλλά στεφάνι ελιάς!',
  },
  {
    id: 'q-arch-03',
    type: 'fill_blank',
    source: 'Sınıf notları • Σημειώσεις τάξης, εμπόριο',
    q_tr: 'Boşluğu doldur: Anadolu’daki Lidyalılar ilk ______ bastı ve ticaret kolaylaştı.',
    q_gr: 'Συμπλήρωσε το κενό: Οι Λυδοί της Μικράς Ασίας έκοψαν το πρώτο ______ και το εμπόριο έγινε πιο εύκολο.',
    options: [
      { id: 'a', tr: '<c1>madeni parayı</c1>', gr: 'μεταλλικό <c1>νόμισμα</c1>' },
      { id: 'b', tr: 'kâğıt <c1>kitabı</c1>', gr: 'χάρτινο <c1>βιβλίο</c1>' },
    ],
    correct: 'a',
    exp_tr: 'Para yokken bir keçiyi iki küp yağla değişirdin. <c1>Para</c1> gelince herkes fiyatı kolayca anladı.',
    exp_gr:
      'Χωρίς χρήματα άλλαζες μια κατσίκα με δύο πιθάρια λάδι. Με το <c1>νόμισμα</c1> όλοι καταλάβαιναν εύκολα την τιμή.',
  },
])

/**
 * Each inChapter call returns an array, and the spread flattens the three into one list; without
 * the dots the export would be an array of arrays. In q-math-01 a side of 6 gives 4 × 6 = 24, the
 * correct option, while 3 × 6 = 18 counts three sides, as for a triangle, and the explanation
 * picks up that slip. A new side length therefore has to be changed in the question, in both
 * options and in the sum 6 + 6 + 6 + 6 = 24, each time in both languages.
 */
export const otherSubjectQuestions = [
  ...inChapter('language', 'lang-ch1', [
    {
      id: 'q-lang-01',
      type: 'multiple_choice',
      source: 'Sınıf defteri • Τετράδιο Γλώσσας, άσκηση 1',
      priority_fix: true,
      q_tr: 'Hangi sırada yalnız <c1>sesli harfler</c1> vardır?',
      q_gr: 'Σε ποια σειρά υπάρχουν μόνο <c1>φωνήεντα</c1>;',
      options: [
        { id: 'a', tr: 'Birinci sıra: <c1>α, ε, η, ω</c1>', gr: 'Πρώτη σειρά: <c1>α, ε, η, ω</c1>' },
        { id: 'b', tr: 'İkinci sıra: <c1>α, β, η, κ</c1>', gr: 'Δεύτερη σειρά: <c1>α, β, η, κ</c1>' },
        { id: 'c', tr: 'Üçüncü sıra: <c1>μ, ν, ο, π</c1>', gr: 'Τρίτη σειρά: <c1>μ, ν, ο, π</c1>' },
      ],
      correct: 'a',
      exp_tr: 'Yedi sesli harfi bir şarkı gibi söyle: <c1>α, ε, η, ι, ο, υ, ω</c1>. Öbürlerinin hepsi sessizdir.',
      exp_gr: 'Πες τα επτά φωνήεντα σαν τραγούδι: <c1>α, ε, η, ι, ο, υ, ω</c1>. Όλα τα άλλα είναι σύμφωνα.',
    },
  ]),
  ...inChapter('math', 'math-ch1', [
    {
      id: 'q-math-01',
      type: 'multiple_choice',
      source: 'Sınıf defteri • Τετράδιο Μαθηματικών, άσκηση 3',
      q_tr: 'Kenarı <c1>6 cm</c1> olan bir karenin çevresi kaç santimetredir?',
      q_gr: 'Ένα τετράγωνο έχει πλευρά <c1>6 εκ.</c1> Πόσα εκατοστά είναι η περίμετρός του;',
      options: [
        { id: 'a', tr: '4 × 6 = <c1>24</c1> santimetre', gr: '4 × 6 = <c1>24</c1> εκατοστά' },
        { id: 'b', tr: '3 × 6 = <c1>18</c1> santimetre', gr: '3 × 6 = <c1>18</c1> εκατοστά' },
      ],
      correct: 'a',
      exp_tr: 'Karenin <c1>dört</c1> eşit kenarı vardır: 6 + 6 + 6 + 6 = 24. Üçgenin ise üç kenarı olurdu.',
      exp_gr: 'Το τετράγωνο έχει <c1>τέσσερις</c1> ίσες πλευρές: 6 + 6 + 6 + 6 = 24. Το τρίγωνο θα είχε τρεις.',
    },
  ]),
  ...inChapter('environment', 'env-ch1', [
    {
      id: 'q-env-01',
      type: 'multiple_choice',
      source: 'Duvar haritası • Χάρτης της τάξης, ερώτηση 2',
      q_tr: 'Yunanistan’ın <c1>doğusundaki</c1> adalarla dolu deniz hangisidir?',
      q_gr: 'Ποια θάλασσα με πολλά νησιά βρίσκεται στα <c1>ανατολικά</c1> της Ελλάδας;',
      options: [
        { id: 'a', tr: '<c1>Ege</c1> Denizi', gr: 'Το <c1>Αιγαίο</c1> Πέλαγος' },
        { id: 'b', tr: '<c1>İyon</c1> Denizi', gr: 'Το <c1>Ιόνιο</c1> Πέλαγος' },
      ],
      correct: 'a',
      exp_tr: 'Güneş <c1>Ege</c1> Denizi’nin üstünden doğar, İyon Denizi’nin üstünde batar. Böyle hatırlayabilirsin!',
      exp_gr: 'Ο ήλιος ανατέλλει πάνω από το <c1>Αιγαίο</c1> και δύει στο Ιόνιο. Έτσι θα το θυμάσαι εύκολα!',
    },
  ]),
]

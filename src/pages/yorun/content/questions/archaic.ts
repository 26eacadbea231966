/*
 * Supplies three bilingual quiz questions, in Turkish and Greek, on city-states, the first Olympic
 * games and the first coins. The entries are passed through inChapter, which adds the subject and
 * chapter ids, so neither is written on the entries themselves. The finished array is built once,
 * when the module loads, and bank.ts spreads it into INITIAL_QUESTIONS after the review questions
 * and before those of the other subjects.
 */
import { inChapter } from './inChapter'

/**
 * The correct field must equal the id of one of the entry's own options; the link is by id, not by
 * position, and inChapter does not check it. In a fill_blank entry the gap ______ stands in both
 * q_tr and q_gr, and the option holds the missing words: "ilk ______ yapıldı" with option a of
 * q-arch-02 reads "ilk Olimpiyat Oyunları yapıldı".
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
